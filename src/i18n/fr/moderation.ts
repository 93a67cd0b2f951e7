/**
 * Pairs each reason for reporting content with its French label, under the question shown above
 * the choices. The upper-case keys are the codes to look up and must stay as they are, while the
 * labels can be reworded freely.
 */
export default {
  reportReason: {
    title: 'Pourquoi signales-tu ce contenu ?',
    reasons: {
      SPAM: 'Spam ou publicité non désirée',
      DANGEROUS_PRODUCT: 'Produit dangereux ou non conforme',
      HARASSMENT: 'Harcèlement ou intimidation',
      IMPERSONATION: "Usurpation d'identité",
      SCAM: 'Arnaque ou fraude',
      OTHER: 'Autre raison',
    },
  },
};
