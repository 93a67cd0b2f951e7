import { type Href, router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import type { IconName } from '#/ui/Icon';
import { ListRow } from '#/ui/ListRow';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { spacing } from '#/ui/tokens';

const ROWS = [
  ['profileEdit', 'person-outline', '/(app)/(me)/profile-edit'],
  ['beautyProfile', 'sparkles-outline', '/(app)/(me)/beauty-profile-edit'],
  ['account', 'shield-checkmark-outline', '/(app)/(me)/settings/account'],
  ['verification', 'ribbon-outline', '/(app)/(me)/verification'],
  ['subscription', 'star-outline', '/(app)/(billing)/plans'],
  ['privacy', 'lock-closed-outline', '/(app)/(me)/settings/privacy'],
  ['notifications', 'notifications-outline', '/(app)/(me)/settings/notifications'],
  ['language', 'language-outline', '/(app)/(me)/settings/language'],
  ['theme', 'contrast-outline', '/(app)/(me)/settings/theme'],
  ['help', 'help-buoy-outline', '/(app)/(support)/support'],
  ['about', 'information-circle-outline', '/(app)/(me)/settings/about'],
  ['dataExport', 'download-outline', '/(app)/(me)/settings/data-export'],
] as const satisfies [text: string, icon: IconName, route: Href][];

export function SettingsHomeScreen() {
  const { t } = useTranslation('pages');
  return (
    <Screen title={t('settingsHome.title')} onBack={() => goBackOr('/(app)/(me)/profile')}>
      <View>
        {ROWS.map(([text, icon, route]) => (
          <ListRow
            key={text}
            icon={icon}
            title={t(`settingsHome.${text}`)}
            onPress={() => router.push(route)}
          />
        ))}
      </View>
      <Button
        kind="quietDanger"
        icon="trash-outline"
        title={t('settingsHome.deleteAccount')}
        onPress={() => router.push('/(app)/(me)/settings/delete-account')}
        style={styles.deletion}
      />
    </Screen>
  );
}

const styles = StyleSheet.create({ deletion: { marginTop: spacing.sm } });
