/*
 * Holds the English wording for moderation: choosing a report reason, reading a decision, a
 * warning or a removal, then writing an appeal and seeing it confirmed. The object is plain data
 * with no logic. Its shape is tied to the French file through a type-only import, which is erased
 * when compiled, so the French text is not loaded from here. A key the French object has and this
 * one lacks, or a key added only here, stops the type check.
 */
import type fr from '../fr/moderation';

/**
 * Upper-case keys such as SPAM or LOW are codes to look up, not text, so translate the values and
 * leave the keys alone. Names in double braces are filled in when the text is shown and must keep
 * their spelling: with days = 7, durationLabel reads "Duration: 7 days". The three appeal messages
 * each describe a different state of an appeal already made: pending, accepted or rejected.
 */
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
  decision: {
    title: 'Moderation decision',
    notFound: 'Decision not found.',
    fallbackAction: 'Action applied',
    policyLabel: 'Policy: {{code}}',
    durationLabel: 'Duration: {{days}} days',
    appealButton: 'Appeal this decision',
    appealPending: 'You already appealed this decision — under review.',
    appealAccepted: 'You already appealed this decision — appeal accepted.',
    appealRejected: 'You already appealed this decision — appeal rejected.',
  },
  warning: {
    title: 'Warning',
    notFound: 'Warning not found.',
    severityLabel: 'Severity: {{severity}}',
    severity: { LOW: 'Low', MEDIUM: 'Medium', HIGH: 'High' },
  },
  removal: {
    title: 'Content removed',
    notFound: 'Removal not found.',
    contentLabelPost: 'Your post',
    contentLabelComment: 'Your comment',
    contentLabelProduct: 'Your product',
    contentLabelReview: 'Your review',
    restored: 'This content is online again.',
    contentLabelPage: 'Your Page',
    noPreview: '(Original content not found)',
    publishedOn: 'Published',
    reasonLabel: 'Reason given by moderation',
    removedOn: 'Removed',
  },
  newAppeal: {
    title: 'Appeal this decision',
    hint: 'Explain why you think this decision is wrong.',
    argumentPlaceholder: 'Your argument…',
    argumentAccessibilityLabel: 'Appeal argument',
    tooShortError: 'Explain your appeal in a few sentences.',
    submitButton: 'Send',
    submitButtonLabel: 'Send appeal',
    sending: 'Sending…',
  },
  appealConfirmation: {
    title: 'Appeal sent',
    explanation:
      "Your appeal will be reviewed by a team member. You'll be notified as soon as a decision is made.",
    continueButton: 'Continue',
  },
} satisfies typeof fr;
