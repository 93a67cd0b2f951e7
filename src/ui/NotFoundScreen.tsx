/*
 * Fills the screen with an emblem, a heading, a short explanation and one button. It does not
 * navigate by itself: `onBack` decides where the button leads.
 */
import { StyleSheet, View } from 'react-native';
import { useFirstTexts } from '#/i18n/first-texts';
import { Button } from './Button';
import { Emblem } from './Emblem';
import { Txt } from './Txt';
import { useColors } from './theme';
import { spacing } from './tokens';

/** For what does not exist or is not open to this person. Never for a read that failed. */
export function NotFoundScreen({ onBack }: { onBack: () => void }) {
  const colors = useColors();
  const { t } = useFirstTexts('common');
  return (
    <View role="main" style={[styles.screen, { backgroundColor: colors.background }]}>
      <Emblem icon="search-outline" />
      <Txt heading={1} size="lg" weight="bold" center>
        {t('notFound.title')}
      </Txt>
      <Txt size="sm" color="textSecondary" center>
        {t('notFound.body')}
      </Txt>
      <Button title={t('notFound.backButton')} onPress={onBack} style={styles.button} />
    </View>
  );
}

/**
 * `flex: 1` takes the height that the parent gives, which is what lets the content stand in the
 * middle of it.
 */
const styles = StyleSheet.create({
  screen: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
    padding: spacing.lg,
  },
  button: { marginTop: spacing.md },
});
