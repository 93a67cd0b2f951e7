import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { spacing } from '#/ui/tokens';
import { SignOutButton } from './SignOutButton';

/** The buttons of one's own profile. Personal ones are hidden while acting as a Page. */
export function ProfileActions({ isPageActive }: { isPageActive: boolean }) {
  const { t } = useTranslation('pages');
  return (
    <View style={styles.row}>
      <Button
        compact
        icon="swap-horizontal"
        title={t('switchProfile.title')}
        onPress={() => router.push('/(app)/(me)/switch-profile')}
        style={styles.button}
      />
      {!isPageActive && <SignOutButton style={styles.button} />}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  button: { flexGrow: 1 },
});
