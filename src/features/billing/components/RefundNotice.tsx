/*
 * Explains a payment that bought nothing, from the refund's cause, its two sums and whether the
 * money has gone back.
 */
import { useTranslation } from 'react-i18next';
import { formatNumericDate } from '#/ui/dates';
import { Notice } from '#/ui/Notice';
import type { Refund } from '../checkout/payments';
import { priceText } from '../plans/prices';

/**
 * A new cause in `Refund['in_vain']` fails to compile until it has a text here.
 */
const REASONS = {
  'payment.too_little': 'refund.tooLittle',
  'payment.buyer_gone': 'refund.buyerGone',
  'payment.plan_given': 'refund.planGiven',
  'payment.plan_bought': 'refund.planBought',
} as const satisfies Record<NonNullable<Refund['in_vain']>, string>;

/** Tells whose money came in and bought nothing why, and that they get it back. */
export function RefundNotice({ refund }: { refund: Refund }) {
  const { t, i18n } = useTranslation('checkout');
  const { amount, received, in_vain, refunded_at, pages: page } = refund;
  if (!in_vain) return null;
  // Both sums go to every reason, whichever of them its text names. With 4000 received for a price
  // of 4950, `paid` is "4 000" and `price` is "4 950"; a null `received` reads "0".
  const reason = t(REASONS[in_vain], { paid: priceText(received ?? 0), price: priceText(amount) });
  return (
    <Notice
      tone={refunded_at ? 'success' : 'warning'}
      title={
        refunded_at
          ? t('refund.done', { date: formatNumericDate(refunded_at, i18n.language) })
          : t('refund.coming')
      }
      text={page ? `${t('refund.forPage', { page: page.name })} ${reason}` : reason}
    />
  );
}
