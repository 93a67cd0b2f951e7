import { describe, expect, it } from 'vitest';
import fr from '#/i18n/fr/notifications';
import { NOTIFICATION_ICONS } from './notification-icons';
import { resolveNotificationRoute, resolvePushRoute } from './notification-route';
import { notificationTypeKey, scanGiftVariables } from './notification-text';

const PAGE = { isPageIdentity: true, activePageId: 'page-1' };
const PROFILE = { isPageIdentity: false, activePageId: null };

describe('a notification opens', () => {
  it.each([
    ['what it is about', 'COMMENT_POST', 'post', 'p1', PROFILE, '/(app)/(feed)/post/[id]'],
    [
      'a request without an id',
      'MESSAGE_REQUEST',
      'message_request',
      null,
      PROFILE,
      '/(app)/(messages)/requests',
    ],
    [
      'the scanner, whatever its target',
      'SCAN_GIFTED',
      'post',
      'p1',
      PROFILE,
      '/(app)/(scanner)/hub',
    ],
    ['a shop’s order', 'ORDER_RECEIVED', 'order', 'o1', PAGE, '/(app)/page/[id]/order/[orderId]'],
    ['the Page that an order names', 'ORDER_RECEIVED', 'page', 'x', PAGE, '/(app)/page/[id]'],
    ['no order for the person', 'ORDER_RECEIVED', 'order', 'o1', PROFILE, null],
    [
      'the shop’s reservations before the product',
      'PRODUCT_INTEREST',
      'product',
      'x',
      PAGE,
      '/(app)/page/[id]/reservations',
    ],
    [
      'the product for the person',
      'PRODUCT_INTEREST',
      'product',
      'x',
      PROFILE,
      '/(app)/produit/[id]',
    ],
    [
      'the Page’s verification',
      'IDENTITY_VERIFICATION_APPROVED',
      null,
      null,
      PAGE,
      '/(app)/page/[id]/verification',
    ],
    [
      'one’s own',
      'IDENTITY_VERIFICATION_APPROVED',
      null,
      null,
      { ...PAGE, activePageId: null },
      '/(app)/(me)/verification',
    ],
    ['a decision', 'WARNING', null, 'd1', PROFILE, '/(app)/(modals)/moderation/warning/[id]'],
    [
      'the decision that was appealed',
      'APPEAL_REJECTED',
      'moderation_decision',
      'd1',
      PROFILE,
      '/(app)/(modals)/moderation/decision/[id]',
    ],
    [
      'the case of a picture',
      'IMAGE_MODERATION_VIOLATION',
      'moderation_case',
      'c1',
      PROFILE,
      '/(admin)/moderation/case/[id]',
    ],
    ['nothing without an id', 'SECURITY_PROBE_DETECTED', null, '', PROFILE, null],
    ['nothing unknown', 'NEW_TYPE', 'new_target', 'x', PROFILE, null],
  ])('%s', (_, type, targetType, targetId, identity, expected) => {
    const route = resolveNotificationRoute({ type, targetType, targetId, ...identity });
    expect(typeof route === 'string' ? route : (route?.pathname ?? null)).toBe(expected);
  });
});

it('every type has its text', () => {
  const keys = Object.keys(NOTIFICATION_ICONS).map((type) => notificationTypeKey(type, null));
  expect(Object.keys(fr.types)).toEqual(expect.arrayContaining(keys));
});

it('a push opens what it is about for whom it is, whoever the person acts as', () => {
  const order = { type: 'ORDER_RECEIVED', target_type: 'order', target_id: 'o1' };
  expect(resolvePushRoute({ ...order, page_id: 'page-1' })).toEqual({
    pathname: '/(app)/page/[id]/order/[orderId]',
    params: { id: 'page-1', orderId: 'o1' },
  });
  expect(resolvePushRoute({ type: 'IDENTITY_VERIFICATION_APPROVED' })).toBe(
    '/(app)/(me)/verification',
  );
  expect(resolvePushRoute({ target_type: 'post', target_id: 'p1' })).toBeNull();
});

it.each([
  ['IDENTITY_VERIFICATION_APPROVED', { kind: 'MARQUE', badge: true }, '_PAGE_BADGE'],
  ['IDENTITY_VERIFICATION_APPROVED', { kind: 'MARQUE' }, '_PAGE'],
  ['IDENTITY_VERIFICATION_APPROVED', { kind: 'PROFILE', badge: true }, '_PROFILE'],
  ['IDENTITY_VERIFICATION_APPROVED', { kind: '' }, ''],
  ['IDENTITY_VERIFICATION_REJECTED', { kind: 'MARQUE', badge: true }, '_PAGE'],
  ['IDENTITY_VERIFICATION_EVIDENCE_SUBMITTED', null, '_PAGE'],
  ['SCAN_GIFTED', { action: 'SKIN_ANALYSIS' }, '_SKIN'],
  ['SCAN_GIFTED', null, ''],
  ['FOLLOW', { kind: 'PROFILE' }, ''],
])('the text of %s with %o', (type, values, suffix) => {
  expect(notificationTypeKey(type, values)).toBe(type + suffix);
});

it('a gift of scans is told in numbers that make sense', () => {
  const labels = { GO_PLUS: 'Go++' };
  expect(scanGiftVariables({ count: 3, days: 30, quality: 'GO_PLUS' }, labels)).toEqual({
    count: '3',
    days: '30',
    quality: 'Go++',
  });
  expect(scanGiftVariables({ count: 2.5, days: '30', quality: 'X' }, labels)).toEqual({
    count: '1',
    days: '',
    quality: '',
  });
});
