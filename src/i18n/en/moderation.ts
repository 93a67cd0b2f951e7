import type fr from '../fr/moderation';

export default {
  reportReason: {
    title: 'Why are you reporting this content?',
    reasons: {
      SPAM: 'Spam or unwanted advertising',
      DANGEROUS_PRODUCT: 'Dangerous or non-compliant product',
      HARASSMENT: 'Harassment or intimidation',
      IMPERSONATION: 'Impersonation',
      SCAM: 'Scam or fraud',
      OTHER: 'Other reason',
    },
  },
} satisfies typeof fr;
