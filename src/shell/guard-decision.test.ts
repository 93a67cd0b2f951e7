/*
 * Checks guardDecision as a table: each account status is tried at all the places, and must either
 * stay or be sent to that status's one target. Decisions are flattened to strings first, so that a
 * row can state its target in a word.
 */
import { expect, test } from 'vitest';
import type { AccountStatus } from '#/core/session-status';
import { guardDecision } from './guard-decision';

/**
 * Route segments as the guard receives them. satisfies keeps the exact keys, so PlaceName accepts
 * only these names.
 */
const PLACES = {
  index: [],
  signin: ['(auth)', 'signin'],
  shared: ['(public)', 'page', '[handle]'],
  feed: ['(app)', '(feed)'],
  decision: ['(app)', '(modals)', 'moderation', 'decision', '[id]'],
  admin: ['(admin)', 'dashboard'],
  otp: ['otp'],
  'email-reverify': ['email-reverify'],
  'device-reverify': ['device-reverify'],
  'reset-password': ['reset-password'],
  'forgot-password': ['forgot-password'],
  'account-recovery': ['account-recovery'],
} satisfies Record<string, string[]>;
type PlaceName = keyof typeof PLACES;

const SIGN_IN = 'sign-in from /here';
/**
 * Exempt for all statuses, so the rows below don't repeat them.
 */
const ALWAYS_OPEN: PlaceName[] = ['signin', 'shared'];

/**
 * A visitor is passed as no session with status 'unknown'. A sign-in that needs signing out first
 * reads 'sign out, sign-in from /here'.
 */
function decide(status: AccountStatus | 'visitor', place: PlaceName, hasLandingPage = false) {
  const decision = guardDecision(status !== 'visitor', status === 'visitor' ? 'unknown' : status, {
    segments: PLACES[place],
    path: '/here',
    hasLandingPage,
  });
  if (decision.kind === 'stay') return 'stay';
  if (decision.kind === 'go') return decision.to;
  return `${decision.signOutFirst ? 'sign out, ' : ''}sign-in from ${decision.returnTo}`;
}

// A visitor stays at seven of the twelve places: five from the row and two that are always open.
// 'nowhere' is never compared, since 'unknown' is exempt everywhere.
test.each<[AccountStatus | 'visitor', string, PlaceName[]]>([
  // who, where they are sent, and the places that they may stay at
  [
    'visitor',
    SIGN_IN,
    ['otp', 'email-reverify', 'device-reverify', 'forgot-password', 'account-recovery'],
  ],
  ['missing', `sign out, ${SIGN_IN}`, []],
  ['suspended', '/(auth)/suspended', ['decision']],
  ['deleted', '/(auth)/account-deleted', ['decision']],
  ['email_locked', '/email-reverify', ['email-reverify', 'otp', 'reset-password']],
  ['device_locked', '/device-reverify', ['device-reverify', 'otp', 'reset-password']],
  ['onboarding', '/(auth)/onboarding-profile', ['otp', 'forgot-password', 'reset-password']],
  ['unknown', 'nowhere', Object.keys(PLACES) as PlaceName[]],
  [
    'ready',
    '/(app)/(feed)',
    (Object.keys(PLACES) as PlaceName[]).filter((place) => place !== 'device-reverify'),
  ],
])('%s is sent to %s', (status, target, exempt) => {
  for (const place of Object.keys(PLACES) as PlaceName[]) {
    const stays = ALWAYS_OPEN.includes(place) || exempt.includes(place);
    // The place is passed as the message, so a failure names it.
    expect(decide(status, place), place).toBe(stays ? 'stay' : target);
  }
});

test('where a landing page greets visitors, they may stay at the start', () => {
  expect(decide('visitor', 'index', true)).toBe('stay');
  // The landing page exempts the start alone; the feed still asks for sign-in.
  expect(decide('visitor', 'feed', true)).toBe(SIGN_IN);
});
