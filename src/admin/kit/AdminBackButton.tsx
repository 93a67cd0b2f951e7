import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { IconButton } from '#/ui/IconButton';
import { iconSize, spacing } from '#/ui/tokens';

/** Goes back, and is not there where nothing lies behind the screen. */
export function AdminBackButton({
  onPress,
  style,
}: {
  /** In place of going back; the button is then always there. */
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
}) {
  const { t } = useTranslation('common');
  if (!onPress && !router.canGoBack()) return null;
  return (
    <IconButton
      icon="arrow-back"
      size={iconSize.md}
      label={t('back')}
      onPress={onPress ?? (() => router.back())}
      style={[styles.button, style]}
    />
  );
}

const styles = StyleSheet.create({
  button: { alignSelf: 'flex-start', marginBottom: spacing.sm },
});
