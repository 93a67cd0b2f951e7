/*
 * Shows the app's name and version above the privacy policy, inside the common settings screen. A
 * dash stands in when the version is not known. The policy gets heading level 2 because the screen
 * already has a title of its own.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { currentAppVersion } from '#/platform/app-info';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { PrivacyPolicyContent } from './PrivacyPolicyContent';
import { SettingsScreen } from './SettingsScreen';

export function AboutScreen() {
  const colors = useColors();
  const { t } = useTranslation('pages');
  return (
    <SettingsScreen title={t('about.title')}>
      {() => (
        <>
          <Txt size="sm" color="textSecondary" center>
            {t('about.appNameAndVersion', { version: currentAppVersion() ?? '—' })}
          </Txt>
          <View style={[styles.rule, { backgroundColor: colors.border }]} />
          <PrivacyPolicyContent heading={2} />
        </>
      )}
    </SettingsScreen>
  );
}

const styles = StyleSheet.create({ rule: { height: 1 } });
