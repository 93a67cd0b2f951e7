import { StyleSheet } from 'react-native';
import { WebView, type WebViewMessageEvent } from 'react-native-webview';
import { config } from '#/config';
import { useFirstTexts } from '#/i18n/first-texts';
import { asToken, type CheckPageProps, checkPageHtml, isAllowedAddress } from './check-page';

/** The check in a web view of its own. */
export function CheckPage({ theme, language, onToken, onUnavailable }: CheckPageProps) {
  const { t } = useFirstTexts('common');
  const baseUrl = config.publicOrigin || new URL(config.turnstileScriptUrl).origin;

  function receive({ nativeEvent }: WebViewMessageEvent) {
    let message: { token?: unknown; unavailable?: unknown } | null = null;
    try {
      message = JSON.parse(nativeEvent.data);
    } catch {
      // Not the page's own message: no token.
    }
    if (message?.unavailable) onUnavailable();
    else onToken(asToken(message?.token));
  }

  return (
    <WebView
      source={{ html: checkPageHtml({ theme, language }), baseUrl }}
      // What this list leaves out is opened in the browser; everything is refused below instead.
      originWhitelist={['*']}
      onShouldStartLoadWithRequest={({ url }) =>
        isAllowedAddress(url, [baseUrl, config.turnstileScriptUrl])
      }
      onMessage={receive}
      onError={onUnavailable}
      scrollEnabled={false}
      accessibilityLabel={t('captchaLabel')}
      style={styles.page}
    />
  );
}

const styles = StyleSheet.create({ page: { height: 70, backgroundColor: 'transparent' } });
