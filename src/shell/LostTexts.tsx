import { StyleSheet, View } from 'react-native';
import { create } from 'zustand';
import { onPersonLeaves } from '#/core/sign-out';
import { useFirstTexts } from '#/i18n/first-texts';
import { Button } from '#/ui/Button';
import { CenteredCard } from '#/ui/CenteredCard';
import { CopyButton } from '#/ui/CopyButton';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';
import { useLast } from '#/ui/use-last';

interface Lost {
  /** Why the screen went in which they were written, where the next one doesn't say so. */
  reason?: string;
  texts: string[];
}

const useLost = create<{ lost: Lost | null }>(() => ({ lost: null }));
const show = (lost: Lost | null) => useLost.setState({ lost });
onPersonLeaves(() => show(null));

export function showLostTexts(lost: Lost): void {
  if (lost.texts.length > 0) show(lost);
}

/** What somebody was writing when the screen was taken from them: they can still copy it. */
export function LostTexts() {
  const { t } = useFirstTexts('common');
  const colors = useColors();
  const { lost } = useLost();
  const { reason, texts } = useLast(lost) ?? { texts: [] };
  return (
    <CenteredCard
      visible={lost !== null}
      title={t('lostTexts.title')}
      // A finger that was typing must not close it.
      onClose={() => undefined}
    >
      {reason && (
        <Txt size="sm" color="textSecondary">
          {reason}
        </Txt>
      )}
      {texts.map((text) => (
        <View key={text} style={[styles.text, { backgroundColor: colors.surface }]}>
          <Txt selectable>{text}</Txt>
        </View>
      ))}
      <CopyButton
        text={texts.join('\n\n')}
        title={t('lostTexts.copy')}
        copiedTitle={t('lostTexts.copied')}
      />
      <Button kind="ghost" title={t('close')} onPress={() => show(null)} />
    </CenteredCard>
  );
}

const styles = StyleSheet.create({
  text: { borderRadius: radius.md, padding: spacing.md },
});
