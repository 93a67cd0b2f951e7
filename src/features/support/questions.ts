import type texts from '#/i18n/fr/support';

/** A question of the support centre: the key of its texts, and the topic of tickets begun below it. */
export type SupportQuestion = keyof typeof texts.faq;

export const SUPPORT_FAQS: readonly SupportQuestion[] = [
  'scanner_authenticity',
  'order_not_received',
  'account_suspended',
  'premium_not_activated',
  'otp_not_received',
  'change_phone_number',
  'report_counterfeit',
  'notifications_not_arriving',
  'create_page',
  'delete_account',
];

export const isSupportQuestion = (topic: string): topic is SupportQuestion =>
  (SUPPORT_FAQS as readonly string[]).includes(topic);
