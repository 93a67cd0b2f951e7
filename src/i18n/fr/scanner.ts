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
};
