import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useIdentityStore } from '#/core/actor';
import { Button } from '#/ui/Button';
import { Emblem } from '#/ui/Emblem';
import { goBackOr } from '#/ui/navigation';
import { Screen, type ScreenProps } from '#/ui/Screen';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';

interface Props {
  pageId: string;
  pageName: string;
  pageAvatarUrl: string | null;
  onSwitched?: () => void;
  /** Without a screen of its own: for a sheet or a card. */
  bare?: boolean;
  /** The top bar of its screen. */
  bar?: Pick<ScreenProps, 'title' | 'onBack'>;
}

/** Asks a member to act as the Page before managing it. */
export function SwitchToPagePrompt({ bare, bar, onSwitched, ...page }: Props) {
  const { t } = useTranslation(['pages', 'common']);
  const setActive = useIdentityStore((state) => state.setActive);
  const name = page.pageName;
  const content = (
    <View style={styles.content}>
      <Emblem icon="swap-horizontal" />
      <Txt heading={1} size="lg" weight="bold" center>
        {t('switchToManage.title')}
      </Txt>
      <Txt color="textSecondary" center style={styles.text}>
        {t('switchToManage.description', { name })}
      </Txt>
      <Button
        title={t('switchToManage.button', { name })}
        onPress={() => {
          setActive({ type: 'PAGE', ...page });
          onSwitched?.();
        }}
      />
      {!bare && !bar && (
        <Button kind="ghost" title={t('common:back')} onPress={() => goBackOr('/(app)/(feed)')} />
      )}
    </View>
  );
  return bare ? content : <Screen {...bar}>{content}</Screen>;
}

const styles = StyleSheet.create({
  content: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.md,
    padding: spacing.lg,
  },
  text: { maxWidth: 420 },
});
