/**
 * Supplies the French wording for scan quality levels, assistant question packs and the space
 * where a professional opens a shared result by code. The uppercase keys under quality and kind
 * are lookup codes, so they stay untranslated while their text can change. The pack validity text
 * has two plural forms picked by count: 1 gives "Valable 1 jour après l’achat." and 30 gives
 * "Valable 30 jours après l’achat." The unavailable message covers an invalid, expired, suspended
 * or deleted share in one sentence, so the person entering a code isn't told which case applies;
 * splitting it would reveal that.
 */
export default {
  credits: {
    quality: {
      GO: { title: 'Go', subtitle: 'Rapide et économique' },
      GO_PLUS: { title: 'Go++', subtitle: 'Plus précis' },
      GO_DEEP: { title: 'Go Deep', subtitle: "L'analyse la plus poussée" },
    },
  },
  assistant: {
    packSummaryTitle: '{{count}} questions à l’assistant · {{quality}}',
    packSummaryHint: 'Les questions sont ajoutées dès que l’opérateur confirme le paiement.',
    packValidity_one: 'Valable {{count}} jour après l’achat.',
    packValidity_other: 'Valable {{count}} jours après l’achat.',
  },
  proSpace: {
    title: 'Espace professionnel',
    openTitle: 'Ouvrir un résultat partagé',
    intro:
      'Saisis le code qu’une personne t’a confié pour voir le résultat de son scan. Cette personne voit que ta Page l’a consulté, et peut suspendre ou supprimer l’accès à tout moment.',
    codeLabel: 'Code de partage',
    codePlaceholder: 'XXXXX-XXXXX',
    open: 'Voir le résultat',
    unavailable:
      'Ce code est invalide ou expiré, ou la personne a suspendu ou supprimé le partage.',
    rateLimited: 'Trop d’essais. Réessaie dans une minute.',
    forbidden: 'Il faut gérer cette Page pour utiliser l’espace professionnel.',
    historyTitle: 'Résultats déjà consultés',
    historyEmpty: 'Aucun résultat consulté pour l’instant.',
    lastViewed: 'Consulté le {{date}}',
    historyUnavailable: 'Plus accessible',
    loadMore: 'Voir plus',
    kind: {
      SKIN_ANALYSIS: 'Analyse de peau',
      PRODUCT_AUTHENTICITY: 'Vérification de produit',
    },
  },
};
