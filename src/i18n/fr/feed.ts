/**
 * Supplies the French wording for the main feed screen and for a two-step home tour that
 * introduces scanning and publishing. It is plain data with no logic: a caller reaches a sentence
 * by its key path, so renaming a key breaks that lookup, while rewording a value does not. Names
 * in double braces, such as {{name}} in repostedBy, are slots filled when the text is shown and
 * must survive any rewording unchanged.
 */
export default {
  main: {
    title: '{{brandName}}',
    home: 'Accueil',
    publish: 'Publier',
    messages: 'Discussions',
    messagesUnread: 'Discussions, nouveaux messages',
    profile: 'Profil',
    pages: 'Page',
    scan: 'Scanner',
    signOut: 'Déconnexion',
    notifications: 'Notifications',
    empty: "Aucune publication pour l'instant — sois la première.",
    unknownAuthor: 'Utilisateur',
    suspendedAuthorWarning: 'Ce compte ou cette Page est actuellement suspendu·e',
    imageAccessibilityLabel: 'Image jointe à la publication',
    repostedBy: '{{name}} a partagé',
    newPostsAvailable: 'Recharger...',
  },
  homeTour: {
    scan: {
      title: 'Scanner',
      body: 'Analyse ta peau ou vérifie si un produit est une contrefaçon.',
      highlight: "N'applique aucun produit sans connaître les problèmes de ta peau !",
    },
    publish: {
      title: 'Publier',
      body: 'Partage une photo, un avis ou une question.',
      highlight: 'Même un petit coucou ! Un post où tu te présentes !',
    },
  },
};
