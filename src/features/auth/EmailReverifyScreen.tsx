import type { Session } from '@supabase/supabase-js';
import { useQuery } from '@tanstack/react-query';
import { Redirect, useRouter } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { useSessionStore } from '#/core/session';
import { Button } from '#/ui/Button';
import { Loaded } from '#/ui/Loaded';
import { Notice } from '#/ui/Notice';
import { AuthScreen } from './components/AuthScreen';
import { ProveAddress } from './components/ProveAddress';
import { emailCheckQuery } from './email-check';
import { maskEmailLocalPart } from './identifier-mask';
import { useOwnUser } from './own-user';

/** The regular check that an account's address is still read; a missed one locks the account. */
export function EmailReverifyScreen() {
  const user = useOwnUser();
  const locked = useSessionStore((state) => state.knownStatus === 'email_locked');
  const check = useQuery({ ...emailCheckQuery(user?.id ?? ''), enabled: !!user && !locked });
  if (!user) return <Redirect href="/(auth)/signin" />;
  if (locked) return <CheckDue user={user} locked />;
  return (
    <Loaded query={check}>
      {(done) => (done ? <CheckDone email={user.email ?? ''} /> : <CheckDue user={user} />)}
    </Loaded>
  );
}

function CheckDone({ email }: { email: string }) {
  const { t } = useTranslation('auth');
  const router = useRouter();
  return (
    <AuthScreen
      icon="checkmark-circle-outline"
      tone="success"
      title={t('emailReverify.alreadyVerifiedTitle')}
      subtitle={t('emailReverify.alreadyVerifiedSubtitle', { email: maskEmailLocalPart(email) })}
    >
      <Button
        title={t('emailReverify.continueButton')}
        onPress={() => router.replace('/(app)/(feed)')}
      />
    </AuthScreen>
  );
}

function CheckDue({ user, locked = false }: { user: Session['user']; locked?: boolean }) {
  const { t } = useTranslation('auth');
  const email = maskEmailLocalPart(user.email ?? '');
  return (
    <AuthScreen
      icon={locked ? 'lock-closed-outline' : 'mail-outline'}
      title={t(locked ? 'emailReverify.lockedTitle' : 'emailReverify.title')}
      subtitle={t(locked ? 'emailReverify.lockedSubtitle' : 'emailReverify.subtitle', { email })}
    >
      <ProveAddress
        user={user}
        flow="email_recheck"
        sendLabel={t('emailReverify.sendButton')}
        signOutLabel={t('emailReverify.signOutButton')}
      />
      <Notice text={t('emailReverify.infoNote')} />
    </AuthScreen>
  );
}
