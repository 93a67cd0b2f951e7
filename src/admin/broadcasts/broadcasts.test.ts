/*
 * Checks `isSendable` by laying one changed part at a time over a broadcast that can be sent. The
 * rows cover blank text, a missing target, criterion, product or Page, and a Page recommended to
 * itself.
 */
import { expect, it } from 'vitest';
import { type Broadcast, isSendable } from './broadcasts';

const news: Broadcast = {
  kind: 'ADMIN_INFO',
  audience: {
    ...{ targetTab: 'PAGES', targetScope: 'ALL_MATCHING', subscriptionFilter: 'ALL' },
    ...{ reminderCriterion: null, targetId: null },
  },
  message: 'Bonjour',
  channel: 'APP',
  recommendation: null,
};
/**
 * Taken out for the rows below: the spread in the test is shallow, so a part with an audience has
 * to bring all its fields.
 */
const { audience } = news;
/**
 * Page 'a' is the source here and the recipient in the last row.
 */
const product = { type: 'PRODUCT', pageId: 'a', productId: 'b', postId: null } as const;
const prospection = { kind: 'PROSPECTION', recommendation: product } as const;

it.each<[string, Partial<Broadcast>, boolean]>([
  ['news to all', {}, true],
  ['blanks', { message: ' \n' }, false],
  ['one target, not chosen', { audience: { ...audience, targetScope: 'SINGLE' } }, false],
  ['a reminder of nothing', { kind: 'ADMIN_REMINDER' }, false],
  ['a product', prospection, true],
  ['no product yet', { ...prospection, recommendation: { ...product, productId: null } }, false],
  ['no Page yet', { ...prospection, recommendation: null }, false],
  [
    'a Page to itself',
    { ...prospection, audience: { ...audience, targetScope: 'SINGLE', targetId: 'a' } },
    false,
  ],
])('%s can be sent: %o', (_, part, sendable) => {
  expect(isSendable({ ...news, ...part })).toBe(sendable);
});
