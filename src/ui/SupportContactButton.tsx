import { useTranslation } from 'react-i18next';
import { Linking, StyleSheet } from 'react-native';
import { SUPPORT_EMAIL, SUPPORT_WHATSAPP_URL } from '#/i18n/brand';
import { isHttpsUrl, withPrefilledText } from './parts/support-link';
import { Tap } from './Tap';
import { Txt } from './Txt';
import { useColors } from './theme';
import { radius, spacing } from './tokens';
import { centeredTouchTarget } from './touch';

const supportLink = isHttpsUrl(SUPPORT_WHATSAPP_URL) ? SUPPORT_WHATSAPP_URL : null;

interface Props {
  variant?: 'button' | 'link';
  /** Already typed in when the chat opens. */
  message?: string;
}

/** Opens the support chat outside the app; nothing where no chat is configured. */
export function SupportContactButton({ variant = 'button', message }: Props) {
  const { t } = useTranslation('auth');
  if (!supportLink) return null;
  return (
    <ContactLink
      variant={variant}
      label={t('accountRecovery.contactSupport')}
      address={withPrefilledText(supportLink, message)}
    />
  );
}

/** Every way to reach the support that is configured: for who has no other. */
export function SupportContacts({ variant = 'button' }: Pick<Props, 'variant'>) {
  const { t } = useTranslation('auth');
  return (
    <>
      <SupportContactButton variant={variant} />
      {SUPPORT_EMAIL !== '' && (
        <ContactLink
          variant={supportLink ? 'link' : variant}
          label={t('accountRecovery.writeToSupport')}
          address={`mailto:${SUPPORT_EMAIL}`}
          isBelowButton={variant === 'button' && supportLink !== null}
        />
      )}
    </>
  );
}

function ContactLink({
  variant,
  label,
  address,
  isBelowButton,
}: {
  variant: Props['variant'];
  label: string;
  address: string;
  isBelowButton?: boolean;
}) {
  const colors = useColors();
  const filled = variant === 'button';
  return (
    <Tap
      role="link"
      aria-label={label}
      onPress={() => Linking.openURL(address).catch(() => {})}
      style={[
        centeredTouchTarget,
        filled && [styles.button, { backgroundColor: colors.primary }],
        isBelowButton && styles.belowButton,
      ]}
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
  belowButton: { alignSelf: 'center' },
});
