/*
 * Lays out the parts of a settings card: a row per value, a message on how saving went, and the
 * closing buttons. Nothing here holds state: the values, the SavingState and the handlers come
 * from the caller, and the parts only decide what to show and which buttons can be pressed.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { Icon } from '#/ui/Icon';
import { RelativeTime } from '#/ui/RelativeTime';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, spacing } from '#/ui/tokens';
import { toneIcon } from '#/ui/tones';

// What the cards share in which staff change settings.

/** One value: what it means, and beside it, or below on a phone, its field. */
export function EditorRow({
  title,
  description,
  hint,
  moved,
  children,
}: {
  title: string;
  description?: string;
  hint?: string;
  /** What it became meanwhile, where somebody else changed it too. */
  moved?: string | false;
  children: ReactNode;
}) {
  const { t } = useTranslation('admin');
  return (
    <View style={styles.row}>
      <View style={styles.words}>
        <Txt weight="semibold">{title}</Txt>
        {description ? (
          <Txt size="sm" color="textSecondary">
            {description}
          </Txt>
        ) : null}
        {hint && (
          <Txt size="xs" color="textSecondary">
            {hint}
          </Txt>
        )}
        {moved && (
          <Txt role="alert" size="sm" weight="semibold" color="warning">
            {t('tierLimits.movedHint', { value: moved })}
          </Txt>
        )}
      </View>
      <View style={styles.control}>{children}</View>
    </View>
  );
}

/**
 * Feedback shows nothing while both error and isSaved are unset, and an error wins where both are
 * set. busy matters to EditorActions alone, which locks its buttons by it.
 */
export interface SavingState {
  busy: boolean;
  error: string | null;
  isSaved: boolean;
}

/** How the last saving of a card or row went. */
export function Feedback({ error, isSaved, saved }: SavingState & { saved: string }) {
  const colors = useColors();
  if (!error && !isSaved) return null;
  // One tone picks the icon, its color and the text color. The role differs as well: an error is
  // announced as an alert, a success as a status.
  const tone = error ? 'danger' : 'success';
  return (
    <View role={error ? 'alert' : 'status'} style={styles.feedback}>
      <Icon name={toneIcon[tone]} size={iconSize.sm} color={colors[tone]} />
      <Txt size="sm" weight="semibold" color={tone} style={styles.shrink}>
        {error ?? saved}
      </Txt>
    </View>
  );
}

/** The end of a card: its buttons, and when it was last changed. */
export function EditorActions({
  saving,
  isChanged,
  isValid,
  updatedAt,
  onSave,
  onDiscard,
  onFactory,
}: {
  saving: SavingState;
  isChanged: boolean;
  /**
   * Holds back saving only: invalid input can still be discarded.
   */
  isValid: boolean;
  updatedAt?: string | null;
  onSave: () => void;
  onDiscard: () => void;
  /**
   * Without it, the button that goes back to the factory values is left out. It does not depend on
   * isChanged, as stored values may differ from the factory ones with nothing typed.
   */
  onFactory?: () => void;
}) {
  const { t } = useTranslation('admin');
  return (
    <View style={styles.end}>
      <View style={styles.buttons}>
        <Button
          compact
          icon="save-outline"
          title={t(saving.busy ? 'tierLimits.saving' : 'tierLimits.saveButton')}
          busy={saving.busy}
          disabled={!isChanged || !isValid}
          onPress={onSave}
        />
        <Button
          compact
          kind="secondary"
          title={t('tierLimits.cancelButton')}
          disabled={!isChanged || saving.busy}
          onPress={onDiscard}
        />
        {onFactory && (
          <Button
            compact
            kind="secondary"
            icon="refresh-outline"
            title={t('tierLimits.factoryButton')}
            disabled={saving.busy}
            onPress={onFactory}
          />
        )}
      </View>
      {!isChanged && !saving.busy && (
        <Txt size="xs" color="textSecondary">
          {t('tierLimits.noChanges')}
        </Txt>
      )}
      {updatedAt && (
        <Txt size="xs" color="textSecondary">
          {t('tierLimits.updatedAt')} : <RelativeTime iso={updatedAt} />
        </Txt>
      )}
    </View>
  );
}

/**
 * A row wraps by its bases: words ask for 280 and the control for 220, so below 500 plus the
 * column gap the field moves under the text.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm, columnGap: spacing.lg },
  words: { flexGrow: 1, flexShrink: 1, flexBasis: 280, gap: 2 },
  control: { flexGrow: 1, flexBasis: 220, maxWidth: 320 },
  feedback: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  shrink: { flexShrink: 1 },
  end: { gap: spacing.sm },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
});
