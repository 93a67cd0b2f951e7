import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { type ThemePreference, useThemeStore } from '#/core/theme-preference';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { RadioRow } from '#/ui/RadioRow';
import { Txt } from '#/ui/Txt';
import { useAction } from '#/ui/use-action';
import { chooseTheme, useLatestLook } from './account-settings';
import { SettingsScreen } from './SettingsScreen';

const THEMES = ['light', 'dark', 'system'] as const satisfies ThemePreference[];

export function ThemeScreen() {
  const { t } = useTranslation('pages');
  return (
    <SettingsScreen title={t('theme.title')}>
      {(accountId) => (
        <>
          <Txt color="textSecondary">{t('theme.hint')}</Txt>
          <ThemeSwitcher accountId={accountId} />
        </>
      )}
    </SettingsScreen>
  );
}

function ThemeSwitcher({ accountId }: { accountId: string }) {
  const { t } = useTranslation('pages');
  const current = useThemeStore((state) => state.preference);
  useLatestLook(accountId);
  const choose = useAction((theme: ThemePreference) => chooseTheme(accountId, theme));
  return (
    <>
      <View role="radiogroup" aria-label={t('theme.title')}>
        {THEMES.map((theme) => (
          <RadioRow
            key={theme}
            title={t(`theme.${theme}`)}
            checked={theme === current}
            disabled={choose.busy}
            onPress={() => (theme !== current || choose.error) && choose.run(theme)}
          />
        ))}
      </View>
      <ErrorTooltip message={choose.error} />
    </>
  );
}
