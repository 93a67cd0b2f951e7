/*
 * Draws the top bar of the composer, with its title, a close button and a publish button. While
 * something is being sent, `sending` holds the counts that drive the status text, the busy button
 * and the progress line; otherwise it is null and the last two lines of feedback vanish.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Button } from '#/ui/Button';
import { IconButton } from '#/ui/IconButton';
import { usePageTitle } from '#/ui/page-title';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { spacing, webContentMaxWidth } from '#/ui/tokens';
import type { Composer, SendingProgress } from '../use-composer';

/** Close and publish buttons, and the progress of the upload. */
export function ComposerBar({ composer, onClose }: { composer: Composer; onClose: () => void }) {
  const colors = useColors();
  const insets = useSafeAreaInsets();
  const { t } = useTranslation('content');
  // With three photos the line grows through 12.5%, 37.5%, 62.5% and 87.5%; with none it stands at
  // 50%. It does not reach the full width, because the post itself is still under way. The text
  // changes from photos to publishing once `done` equals `total`, which is at once when there are
  // no photos.
  const { sending, canPublish, publish } = composer;
  usePageTitle(t('compose.title'));
  return (
    <View
      style={[
        styles.bar,
        { paddingTop: insets.top + spacing.sm, borderBottomColor: colors.border },
      ]}
    >
      <View style={styles.row}>
        <IconButton icon="close" label={t('compose.cancel')} onPress={onClose} />
        <View style={styles.words}>
          <Txt heading={1} weight="semibold" numberOfLines={1}>
            {t('compose.title')}
          </Txt>
          {sending && (
            <Txt size="xs" color="textSecondary" numberOfLines={1} aria-live="polite">
              {sending.done < sending.total
                ? t('compose.sendingPhotos', sending)
                : t('compose.publishing')}
            </Txt>
          )}
        </View>
        <Button
          title={t('compose.publishButton')}
          compact
          busy={sending !== null}
          disabled={!canPublish}
          onPress={publish}
        />
      </View>
      {sending && (
        <View
          style={[styles.progress, { backgroundColor: colors.primary, width: widthOf(sending) }]}
        />
      )}
    </View>
  );
}

/** The width of the progress bar: half a step ahead of what is done. The post itself is the last step. */
const widthOf = ({ done, total }: SendingProgress): `${number}%` =>
  `${((done + 0.5) / (total + 1)) * 100}%`;

/**
 * `progress` is positioned absolutely, so it appears without changing the bar's height. It covers
 * the bottom border and one unit on either side of it.
 */
const styles = StyleSheet.create({
  bar: { alignItems: 'center', paddingBottom: spacing.sm, borderBottomWidth: 1 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.xs,
    width: '100%',
    maxWidth: webContentMaxWidth,
    paddingLeft: spacing.sm,
    paddingRight: spacing.md,
  },
  words: { flex: 1 },
  progress: { position: 'absolute', left: 0, bottom: -2, height: 3 },
});
