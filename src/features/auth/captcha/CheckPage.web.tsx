import { useEffect, useEffectEvent, useRef } from 'react';
import { View } from 'react-native';
import { config } from '#/config';
import { useFirstTexts } from '#/i18n/first-texts';
import { asToken, type CheckPageProps } from './check-page';

interface Turnstile {
  render(container: unknown, options: Record<string, unknown>): string;
  remove(widget: string): void;
}

let loading: Promise<Turnstile> | null = null;

function loadTurnstile(): Promise<Turnstile> {
  loading ??= new Promise<Turnstile>((resolve, reject) => {
    const script = document.createElement('script');
    script.src = `${config.turnstileScriptUrl}?render=explicit`;
    script.async = true;
    script.onload = () => resolve((window as unknown as { turnstile: Turnstile }).turnstile);
    script.onerror = () => {
      script.remove();
      loading = null;
      reject(new Error('The bot check could not be loaded'));
    };
    document.head.append(script);
  });
  return loading;
}

/** The check inside the app's own page. */
export function CheckPage({ theme, language, onToken, onUnavailable }: CheckPageProps) {
  const { t } = useFirstTexts('common');
  const container = useRef<View>(null);
  const tell = useEffectEvent((token: unknown) => onToken(asToken(token)));
  const tellUnavailable = useEffectEvent(() => onUnavailable());

  useEffect(() => {
    let remove = () => {};
    let gone = false;
    loadTurnstile().then(
      (turnstile) => {
        if (gone) return;
        const widget = turnstile.render(container.current, {
          sitekey: config.turnstileSiteKey,
          theme,
          language,
          size: 'flexible',
          callback: (token: string) => tell(token),
          'expired-callback': () => tell(null),
          'error-callback': () => tell(null),
        });
        remove = () => turnstile.remove(widget);
      },
      () => gone || tellUnavailable(),
    );
    return () => {
      gone = true;
      remove();
    };
  }, [theme, language]);

  return <View ref={container} role="group" aria-label={t('captchaLabel')} />;
}
