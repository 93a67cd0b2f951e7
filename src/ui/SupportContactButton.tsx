import { useTranslation } from 'react-i18next';
import { Linking, StyleSheet } from 'react-native';
import { SUPPORT_WHATSAPP_URL } from '#/i18n/brand';
import { isHttpsUrl, withPrefilledText } from './parts/support-link';
import { Tap } from './Tap';
import { Txt } from './Txt';
import { useColors } from './theme';
import { radius, spacing } from './tokens';
import { centeredTouchTarget } from './touch';

const supportLink = isHttpsUrl(SUPPORT_WHATSAPP_URL) ? SUPPORT_WHATSAPP_URL : null;

/** Opens the support chat outside the app; nothing where no chat is configured. */
export function SupportContactButton({
  variant = 'button',
  message,
}: {
  variant?: 'button' | 'link';
  /** Already typed in when the chat opens. */
  message?: string;
}) {
  const colors = useColors();
  const { t } = useTranslation('auth');
  if (!supportLink) return null;
  const filled = variant === 'button';
  const label = t('accountRecovery.contactSupport');
  return (
    <Tap
      role="link"
      aria-label={label}
      onPress={() => Linking.openURL(withPrefilledText(supportLink, message)).catch(() => {})}
      style={[centeredTouchTarget, filled && [styles.button, { backgroundColor: colors.primary }]]}
    >
      <Txt
        size={filled ? 'md' : 'sm'}
        weight="semibold"
        color={filled ? 'primaryContrast' : 'primary'}
      >
        {label}
      </Txt>
    </Tap>
  );
}

const styles = StyleSheet.create({
  button: { alignItems: 'center', padding: spacing.md, borderRadius: radius.md },
});
