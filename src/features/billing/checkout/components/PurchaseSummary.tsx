/*
 * Turns a purchase and its offer into the few lines of text on the summary card. The hook picks
 * the wording by the kind of purchase, and the component only lays out what it gets, so a new kind
 * needs its texts in the hook alone.
 */
import { useTranslation } from 'react-i18next';
import { Card } from '#/ui/Card';
import { Txt } from '#/ui/Txt';
import { usePlanName } from '../../components/PlanName';
import { priceText } from '../../plans/prices';
import type { Offer } from '../offer';
import type { Purchase } from '../purchase';

/**
 * A plan and a credit pack have neither validity nor hint, and the card leaves those lines out.
 */
interface SummaryText {
  name: string;
  price: string;
  validity?: string;
  hint?: string;
}

function useSummaryText(purchase: Purchase, offer: Offer, isPage: boolean): SummaryText {
  const { t } = useTranslation(['billing', 'scanner']);
  const nameOf = usePlanName(isPage);
  const { amount, count, validityDays } = offer;
  // Shared by all kinds but the plan, whose price is stated per month.
  const price = t('credits.packPrice', { amount });
  // Empty when the offer names no quality; only scan passes and question packs use it.
  const quality = offer.quality ? t(`scanner:credits.quality.${offer.quality}.title`) : '';
  // There is no default: with the declared return type, a kind without a case is a type error.
  switch (purchase.kind) {
    case 'plan':
      return {
        name: nameOf(purchase.tier),
        price: `${priceText(amount)} ${t('plans.currencyPerMonth')}`,
      };
    case 'creditPack':
      return { name: t('credits.packCredits', { count }), price };
    case 'scanPass': {
      const action = t(`scanPass.actions.${purchase.action}`);
      return {
        name: t('scanPass.summaryTitle', { action, quality }),
        price,
        validity: t('scanPass.validity', { count: validityDays }),
        hint: t('scanPass.summaryHint'),
      };
    }
    // `count` means two things here: the offer's own count in the name, and the days in the
    // validity, where it lets the translation pick singular or plural.
    case 'questionPack':
      return {
        name: t('scanner:assistant.packSummaryTitle', { count, quality }),
        price,
        validity: t('scanner:assistant.packValidity', { count: validityDays }),
        hint: t('scanner:assistant.packSummaryHint'),
      };
  }
}

/** What is bought and what it costs, at the top of the screens on which it is paid. */
export function PurchaseSummary({
  purchase,
  offer,
  isPage,
}: {
  purchase: Purchase;
  offer: Offer;
  isPage: boolean;
}) {
  const { name, price, validity, hint } = useSummaryText(purchase, offer, isPage);
  return (
    <Card>
      <Txt heading={2} size="lg" weight="bold">
        {name}
      </Txt>
      <Txt weight="semibold" color="primary">
        {price}
      </Txt>
      {validity && <Txt size="sm">{validity}</Txt>}
      {hint && (
        <Txt size="sm" color="textSecondary">
          {hint}
        </Txt>
      )}
    </Card>
  );
}
