import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useFirstTexts } from '#/i18n/first-texts';
import { languageOf } from '#/i18n/languages';
import { Txt } from '#/ui/Txt';
import { darkColors, useColors } from '#/ui/theme';
import { spacing } from '#/ui/tokens';
import { CheckPage } from './CheckPage';
import { captchaEnabled } from './check-page';
import type { CaptchaHandle } from './use-captcha';

const RETRY_AFTER = 5000;

/** The bot check, beside the button whose action needs its token; nothing where it is turned off. */
export function CaptchaWidget(props: CaptchaHandle['widgetProps']) {
  return captchaEnabled() ? <Check {...props} /> : null;
}

function Check({ resetKey, onToken }: CaptchaHandle['widgetProps']) {
  const { t, i18n } = useFirstTexts('common');
  const theme = useColors() === darkColors ? 'dark' : 'light';
  const language = languageOf(i18n.language);
  const [failures, setFailures] = useState(0);
  const [unavailable, setUnavailable] = useState(false);
  const [attempt, setAttempt] = useState(0);

  // Networks come back: the check is tried again by itself.
  useEffect(() => {
    if (failures === 0) return;
    const timer = setTimeout(() => setAttempt(failures), RETRY_AFTER);
    return () => clearTimeout(timer);
  }, [failures]);

  return (
    <View style={styles.container}>
      <CheckPage
        key={`${resetKey}:${attempt}:${theme}:${language}`}
        theme={theme}
        language={language}
        onToken={(token) => {
          setUnavailable(false);
          onToken(token);
        }}
        onUnavailable={() => {
          setUnavailable(true);
          setFailures((count) => count + 1);
          onToken(null);
        }}
      />
      {unavailable && (
        <Txt role="alert" size="sm" color="danger" style={styles.note}>
          {t('captchaUnavailable')}
        </Txt>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  container: { minHeight: 70, marginVertical: spacing.xs },
  note: { marginTop: spacing.xs },
});
