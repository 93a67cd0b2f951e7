import { Redirect } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { AuthScreen } from './components/AuthScreen';
import { ProveAddress } from './components/ProveAddress';
import { useOwnUser } from './own-user';

/** Asks for a new proof of the address after a device was forgotten. */
export function DeviceReverifyScreen() {
  const { t } = useTranslation('auth');
  const user = useOwnUser();
  if (!user) return <Redirect href="/(auth)/signin" />;
  return (
    <AuthScreen
      icon="shield-checkmark-outline"
      title={t('deviceReverify.title')}
      subtitle={t('deviceReverify.subtitle', { email: user.email ?? '' })}
    >
      <ProveAddress
        user={user}
        flow="device_reverify"
        sendLabel={t('deviceReverify.sendButton')}
        signOutLabel={t('deviceReverify.signOutButton')}
      />
    </AuthScreen>
  );
}
