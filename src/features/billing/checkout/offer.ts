import { queryOptions } from '@tanstack/react-query';
import { queryClient } from '#/core/query';
import { questionPacksQuery } from '#/features/assistant/question-packs';
import { scannerCreditPacksQuery } from '#/features/scanner/credits';
import type { ScanQuality } from '#/features/scanner/scan-kinds';
import { paidItemValidityQuery, payPerUsePricesQuery } from '#/features/scanner/scan-passes';
import { planPrice, planPricesQuery } from '../plans/prices';
import type { Subject } from '../subject';
import type { Purchase } from './purchase';

/** What the checkout tells of a purchase; amounts in whole FCFA. */
export interface Offer {
  amount: number;
  /** Credits or questions. */
  count?: number;
  quality?: ScanQuality;
  validityDays?: number;
}

async function fetchOffer({ pageId }: Subject, purchase: Purchase): Promise<Offer | null> {
  // Never from memory: what is shown here is paid.
  const read: typeof queryClient.fetchQuery = (query) =>
    queryClient.fetchQuery({ ...query, staleTime: 0 });
  switch (purchase.kind) {
    case 'plan': {
      const amount = planPrice(await read(planPricesQuery()), purchase.tier, pageId !== null);
      return amount === null ? null : { amount };
    }
    case 'creditPack': {
      const packs = await read(scannerCreditPacksQuery());
      const pack = packs.find(({ code }) => code === purchase.code);
      return pack ? { amount: pack.price_amount, count: pack.credits } : null;
    }
    case 'scanPass': {
      const [prices, { scanPassDays }] = await Promise.all([
        read(payPerUsePricesQuery(purchase.action)),
        read(paidItemValidityQuery(pageId)),
      ]);
      const price = prices.find(({ quality }) => quality === purchase.quality);
      if (!price?.price_amount) return null;
      const { quality, price_amount: amount } = price;
      return { amount, quality, validityDays: scanPassDays };
    }
    case 'questionPack': {
      const [packs, { assistantPackDays }] = await Promise.all([
        read(questionPacksQuery()),
        read(paidItemValidityQuery(pageId)),
      ]);
      const pack = packs.find(({ code, active }) => active && code === purchase.code);
      if (!pack) return null;
      const { quality, questions: count, price_amount: amount } = pack;
      return { amount, count, quality, validityDays: assistantPackDays };
    }
  }
}

/** Null for what is not sold: asking to pay for it is refused, too. */
export const offerQuery = (subject: Subject, purchase: Purchase) =>
  queryOptions({
    queryKey: ['checkout-offer', subject.pageId, purchase],
    queryFn: () => fetchOffer(subject, purchase),
  });
