import type { Href } from 'expo-router';
import type { AccountStatus } from '#/core/session-status';

const OPEN_AREAS = ['(auth)', '(public)'];
const OPEN_SCREENS = [
  ...['otp', 'email-reverify', 'device-reverify', 'auth-callback'],
  ...['forgot-password', 'account-recovery'],
];

interface Place {
  /** The current route's segments, groups included. */
  segments: readonly string[];
  /** The address, query included. */
  path: string;
  /** The web build greets visitors at "/"; the phone sends them to sign in. */
  hasLandingPage: boolean;
}

type Decision =
  | { kind: 'stay' }
  | { kind: 'go'; to: Href }
  | { kind: 'sign-in'; returnTo: string; signOutFirst: boolean };

const STAY: Decision = { kind: 'stay' };

/** Where somebody belongs who is at `place`. */
export function guardDecision(
  hasSession: boolean,
  status: AccountStatus,
  { segments, path, hasLandingPage }: Place,
): Decision {
  const first = segments[0] ?? '';
  if (OPEN_AREAS.includes(first)) return STAY;
  const unless = (exempt: boolean, to: Href): Decision => (exempt ? STAY : { kind: 'go', to });
  const signIn = (signOutFirst: boolean): Decision => ({
    kind: 'sign-in',
    returnTo: path,
    signOutFirst,
  });

  if (!hasSession) {
    const open = OPEN_SCREENS.includes(first) || (first === '' && hasLandingPage);
    return open ? STAY : signIn(false);
  }
  const inModerationModal = segments.slice(0, 3).join('/') === '(app)/(modals)/moderation';
  switch (status) {
    case 'missing':
      return signIn(true);
    case 'suspended':
      return unless(inModerationModal, '/(auth)/suspended');
    case 'deleted':
      return unless(inModerationModal, '/(auth)/account-deleted');
    case 'email_locked':
      return unless(['email-reverify', 'otp', 'reset-password'].includes(first), '/email-reverify');
    case 'device_locked':
      return unless(
        ['device-reverify', 'otp', 'reset-password'].includes(first),
        '/device-reverify',
      );
    case 'onboarding':
      // A new account's code is taken, and a lost password chosen anew, before its profile is asked for.
      return unless(
        ['otp', 'forgot-password', 'reset-password'].includes(first),
        '/(auth)/onboarding-profile',
      );
    case 'ready':
      // A device that isn't locked has nothing to unlock, though "back" may lead there. The address is checked
      // in good time, too: a reminder opens that screen.
      return unless(first !== 'device-reverify', '/(app)/(feed)');
    default:
      return STAY;
  }
}
