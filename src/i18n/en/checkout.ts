/*
 * Holds the English wording of a payment from start to finish: choosing a method, learning what
 * happens to the current plan, filling in the Mobile Money or card form, waiting for the operator,
 * and reading the outcome or the reason for a refund. The nested keys follow those stages, and the
 * values are plain strings with {{name}} slots filled at display time. As the import brings in
 * only the French type, nothing of that module runs here; satisfies uses it to refuse a missing or
 * extra key. A renamed slot would still compile and then show up unfilled.
 */
import type fr from '../fr/checkout';

/**
 * For a change of plan, kept covers remaining days and lost covers none: 12 gives "adds 12 days",
 * whereas 0 passed to kept would read "adds 0 days" and hide that nothing is refunded.
 * feeCoveredByBrand writes the % sign itself, so percent is passed as 3, not 0.03. Under pending,
 * the disclaimer texts come in two pairs: the Real ones announce a prompt on the phone, the others
 * say that no gateway is connected, so title and body must come from the same pair. Texts starting
 * with scan or assistant name the place the buyer returns to and aren't interchangeable.
 */
export default {
  method: {
    title: 'Payment method',
    chooseLabel: 'Choose how to pay',
  },
  change: {
    endsTitle: 'Your {{plan}} plan is going to end',
    ends: 'Paid until {{date}}, it stops as soon as this payment is confirmed.',
    kept_one: 'What is left of it adds {{count}} day to {{next}}.',
    kept_other: 'What is left of it adds {{count}} days to {{next}}.',
    lost: 'After what you have used of it, nothing is left: no day is added to {{next}}, and nothing is refunded.',
    waitsTitle: 'Your {{plan}} plan is going to pause',
    waits:
      'It was given to you without an end date. As soon as this payment is confirmed, you only have {{next}}; {{plan}} resumes when {{next}} ends.',
  },
  refund: {
    coming: 'Our team is going to refund you',
    done: 'Refunded on {{date}}',
    forPage: 'You had paid for the Page {{page}}.',
    tooLittle: 'We received {{paid}} FCFA out of {{price}}: it could not activate anything.',
    buyerGone: 'We received {{paid}} FCFA for a Page or an account that had just been deleted.',
    planGiven:
      'We received {{paid}} FCFA, but meanwhile our team had given you a plan without an end date.',
    planBought:
      'We received {{paid}} FCFA, but another plan had been paid for meanwhile: it stays in place.',
  },
  mobileMoney: {
    countryUnavailable:
      'Mobile Money payment isn’t available for this country yet. Choose another country or use a number from one of the countries offered.',
    scanCountryUnavailable:
      'Paying for a scan by Mobile Money is not available for this country yet. Pick another country or use a number from a supported country.',
    title: 'Mobile Money',
    subtitle: 'The number that will receive the payment request.',
    phoneLabel: 'Mobile Money number',
    phoneHint: 'You can use another number than the one you sign in with.',
    invalidPhone: "This number isn't valid.",
    countryLabel: 'Country',
    countryPickerTitle: 'Choose your country',
    operatorLabel: 'Operator',
    operatorRequired: 'Choose your Mobile Money operator.',
    operatorUnsupported: "This operator isn't supported yet.",
    feeCoveredByBrand: '{{brandName}} covers the transaction fees ({{percent}}%)',
    submitButton: 'Send the request',
    sending: 'Sending...',
  },
  card: {
    title: 'Card',
    subtitle: 'Your card details.',
    holderLabel: "Cardholder's name",
    holderPlaceholder: "Cardholder's name",
    numberLabel: 'Card number',
    expiryLabel: 'Expiry date',
    cvcLabel: 'Security code (CVC)',
    invalidHolder: "Enter the cardholder's name.",
    invalidNumber: "This card number isn't valid.",
    invalidExpiry: "This expiry date isn't valid.",
    invalidCvc: "This security code isn't valid.",
    submitButton: 'Send the request',
    sending: 'Sending...',
  },
  pending: {
    title: 'Waiting for confirmation',
    statusLabel: 'Status',
    statusPending: 'Pending…',
    disclaimerTitle: "Real payment isn't connected yet",
    disclaimerBody:
      'Your request has been recorded. No real payment gateway (Mobile Money or Card) is connected yet — an administrator will activate your subscription manually in the meantime. Thanks for your patience.',
    disclaimerTitleReal: 'Request sent to your operator',
    disclaimerBodyReal:
      'A confirmation prompt was sent to your phone — approve it to complete the payment. Confirmation happens automatically once your operator notifies us, usually within a few minutes.',
    statusSucceeded: 'Payment confirmed',
    statusFailed: 'Payment declined',
    statusRefund: 'Money received',
    failed: 'The payment did not go through. You can try again.',
    scanWaiting:
      'Wait for the payment to be confirmed automatically before going back to the Scan page!',
    scanStepSent: 'Request sent to your operator…',
    scanStepApprove: 'Approve the payment on your phone…',
    scanStepConfirming: 'Confirming the payment…',
    scanLongWait: 'Still waiting for your operator, this can take a few minutes.',
    scanFailed:
      'The payment did not go through. Nothing was charged: you can try again from your scan.',
    scanTimeout:
      'Confirmation is taking longer than expected. You can go back to your scan: it will be paid as soon as your operator confirms, and it will be ready to run.',
    backToScan: 'Back to my scan',
    assistantWaiting:
      'Approve the payment on your phone. As soon as the operator confirms it, your questions are added and you return to your conversation.',
    assistantFailed:
      'The payment didn’t go through: no question was added and nothing was charged.',
    assistantTimeout:
      'Confirmation is taking longer than expected. Your questions will be added as soon as the operator confirms the payment.',
    backToAssistant: 'Back to the conversation',
  },
} satisfies typeof fr;
