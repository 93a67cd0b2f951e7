export default {
  home: {
    title: 'Support client',
  },
  contentRules: {
    title: 'Règles de publication',
    link: {
      title: 'Ce qu’on peut vendre et publier',
      subtitle: 'À lire pour éviter que ton contenu soit retiré.',
    },
  },
};
