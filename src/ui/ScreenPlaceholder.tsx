/*
 * Fills the place of an unbuilt screen with a centred title, an optional description, a status
 * line and a back button. One component takes its texts as props; the other looks them up by
 * screen code and passes them to the first.
 */
import { useRouter } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import type { TextKey, With } from '#/i18n/text-keys';
import { Tap } from './Tap';
import { Txt } from './Txt';
import { useColors } from './theme';
import { minTouchTarget, spacing } from './tokens';

interface Props {
  /**
   * Appears unchanged in the status line: `X1` gives `X1 — en construction`.
   */
  screenId: string;
  title: string;
  /**
   * When undefined or empty, its line is left out, along with the margin below it.
   */
  description?: string;
}

/** A planned screen that is not built yet. Its status line and button are always French. */
export function ScreenPlaceholder({ screenId, title, description }: Props) {
  const colors = useColors();
  // Asked on render whether there is anything to go back to; without history, the button is left
  // out instead of doing nothing.
  const router = useRouter();
  return (
    <View role="main" style={[styles.screen, { backgroundColor: colors.background }]}>
      <Txt heading={1} size="xl" weight="bold" center style={styles.title}>
        {title}
      </Txt>
      {description ? (
        <Txt color="textSecondary" center style={styles.description}>
          {description}
        </Txt>
      ) : null}
      <Txt size="sm" color="textSecondary">
        {`${screenId} — en construction`}
      </Txt>
      {router.canGoBack() && (
        <Tap aria-label="Retour" onPress={() => router.back()} style={styles.back}>
          <Txt weight="semibold" color="primary">
            Retour
          </Txt>
        </Tap>
      )}
    </View>
  );
}

/**
 * The codes that `PlannedScreen` accepts. It reads both `.title` and `.description` under the
 * code, so a screen needs both texts.
 */
export type ScreenCode = With<'description', TextKey<'screens'>>;

/** The placeholder of a numbered screen, with its title and description from the register. */
export function PlannedScreen({ code }: { code: ScreenCode }) {
  const { t } = useTranslation('screens');
  return (
    <ScreenPlaceholder
      screenId={code}
      title={t(`${code}.title`)}
      description={t(`${code}.description`)}
    />
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: spacing.lg },
  title: { marginBottom: spacing.sm },
  description: { marginBottom: spacing.lg },
  back: { marginTop: spacing.lg, minHeight: minTouchTarget, justifyContent: 'center' },
});
