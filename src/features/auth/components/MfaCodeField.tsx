/*
 * Puts a line of explanation above a `CodeInput` for the second factor. The value is the caller's,
 * and checking it is too.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { CodeInput } from './CodeInput';

/** Asks for the code of the authenticator app; see `passMfaGateIfNeeded`. */
export function MfaCodeField({
  value,
  onChange,
}: {
  value: string;
  /**
   * Receives digits only, at most six, since `CodeInput` filters them and its default length is
   * kept.
   */
  onChange: (code: string) => void;
}) {
  const { t } = useTranslation('auth');
  return (
    <View style={styles.field}>
      <Txt size="sm" color="textSecondary">
        {t('resetPassword.mfaRequired')}
      </Txt>
      <CodeInput
        autoFocus
        label={t('resetPassword.mfaCodeLabel')}
        value={value}
        onChange={onChange}
      />
    </View>
  );
}

const styles = StyleSheet.create({ field: { gap: spacing.sm } });
