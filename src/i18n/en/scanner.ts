import type fr from '../fr/scanner';

export default {
  credits: {
    quality: {
      GO: { title: 'Go', subtitle: 'Fast and economical' },
      GO_PLUS: { title: 'Go++', subtitle: 'More precise' },
      GO_DEEP: { title: 'Go Deep', subtitle: 'The most thorough analysis' },
    },
  },
  assistant: {
    packSummaryTitle: '{{count}} questions for the assistant · {{quality}}',
    packSummaryHint: 'The questions are added as soon as the operator confirms the payment.',
    packValidity_one: 'Valid for {{count}} day after purchase.',
    packValidity_other: 'Valid for {{count}} days after purchase.',
  },
} satisfies typeof fr;
