/*
 * Stateless building blocks for forms that edit settings: rows with a field, a switch, save
 * buttons and messages. Values, progress and errors come in as props, and presses go out through
 * callbacks, so the caller's editor state decides what is shown. A row can warn that its value was
 * changed elsewhere while it was being edited, and the actions at the end of a card work on the
 * part of `useEditor` that they are given.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Icon } from '#/ui/Icon';
import { RelativeTime } from '#/ui/RelativeTime';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, radius, spacing } from '#/ui/tokens';
import type { useEditor } from './use-editor';

// What the cards share in which staff change settings.

/** One value: what it means, and beside it, or below on a phone, its field. */
export function EditorRow({
  title,
  description,
  hint,
  moved,
  isWide,
  children,
}: {
  title: string;
  description?: string;
  hint?: string;
  /** What it became meanwhile, where somebody else changed it too. */
  moved?: string | number | false;
  /** The field takes the whole width, below. */
  isWide?: boolean;
  children: ReactNode;
}) {
  // The field wraps below the words when both don't fit on one line; `isWide` forces that at any
  // width by giving the field a basis of 100%.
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
        <Moved to={moved} />
      </View>
      <View style={isWide ? styles.wide : styles.control}>{children}</View>
    </View>
  );
}

/** Says what a value is now that staff are typing over, when somebody else changed it too. */
export function Moved({ to: value }: { to?: string | number | false }) {
  const { t } = useTranslation('admin');
  // Compares with `undefined` and `false` instead of testing for truth, because 0 is a value worth
  // reporting: `to={0}` shows the hint. `false` lets a caller pass a condition joined with `&&`.
  if (value === undefined || value === false) return null;
  return (
    <Txt role="alert" size="sm" weight="semibold" color="warning">
      {t('tierLimits.movedHint', { value })}
    </Txt>
  );
}

/** Saves one row. */
export function SaveButton({
  busy,
  disabled,
  onPress,
}: {
  busy: boolean;
  disabled: boolean;
  onPress: () => void;
}) {
  const { t } = useTranslation('admin');
  const colors = useColors();
  // A save under way blocks the button too, so a second press can't send the same row twice.
  const isOff = disabled || busy;
  // The button shows only an icon or a spinner, so its name and busy state are given to screen
  // readers here, and the spinner itself is hidden from them.
  return (
    <Tap
      aria-label={t('tierLimits.saveButton')}
      aria-busy={busy}
      disabled={isOff}
      onPress={onPress}
      style={[styles.save, { backgroundColor: colors.primary }, isOff && styles.disabled]}
    >
      {busy ? (
        <ActivityIndicator aria-hidden size="small" color={colors.primaryContrast} />
      ) : (
        <Icon name="save-outline" size={iconSize.md} color={colors.primaryContrast} />
      )}
    </Tap>
  );
}

/** How the last saving of a card or row went. */
export const Feedback = ({
  error,
  isSaved,
  saved,
}: {
  error: string | null;
  /**
   * The success text appears only while this is true; the error is shown independently of it, so
   * the caller has to clear one when the other applies.
   */
  isSaved: boolean;
  saved: string;
}) => (
  <>
    <ErrorTooltip message={error} />
    <ErrorTooltip variant="hint" message={isSaved ? saved : null} />
  </>
);

/** On or off, in a word that says which. */
export function SwitchChip({
  text,
  label,
  value,
  disabled,
  onChange,
}: {
  text: string;
  label: string;
  value: boolean;
  disabled?: boolean;
  /**
   * Receives the opposite of the current `value`. The chip keeps no state of its own and looks
   * unchanged until the parent passes the new value.
   */
  onChange: (value: boolean) => void;
}) {
  const colors = useColors();
  return (
    <Tap
      role="switch"
      aria-label={label}
      aria-checked={value}
      disabled={disabled}
      onPress={() => onChange(!value)}
      style={[styles.switch, disabled && styles.disabled]}
    >
      <View
        style={[
          styles.chip,
          { borderColor: value ? colors.success : colors.border },
          value && { backgroundColor: colors.success },
        ]}
      >
        {value && <Icon name="checkmark" size={iconSize.sm} color={colors.primaryContrast} />}
        <Txt size="sm" weight="semibold" color={value ? 'primaryContrast' : 'textSecondary'}>
          {text}
        </Txt>
      </View>
    </Tap>
  );
}

/** The end of a card: its buttons, and when it was last changed. */
export function EditorActions({
  editor: { busy, isChanged, save, discard },
  canSave,
  updatedAt,
  onFactory,
}: {
  /**
   * Takes just the four members it uses, typed after the hook, so a change to their types there
   * shows up here.
   */
  editor: Pick<ReturnType<typeof useEditor>, 'busy' | 'isChanged' | 'save' | 'discard'>;
  /**
   * Decided by the caller, for instance from whether the input is valid. Discarding depends on
   * `isChanged` instead, so invalid input can still be dropped.
   */
  canSave: boolean;
  updatedAt?: string | null;
  /**
   * Without it there is no reset button. It doesn't depend on `isChanged`, as stored values may
   * differ from the factory ones with nothing typed.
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
          title={t(busy ? 'tierLimits.saving' : 'tierLimits.saveButton')}
          busy={busy}
          disabled={!canSave}
          onPress={save}
        />
        <Button
          compact
          kind="secondary"
          title={t('tierLimits.cancelButton')}
          disabled={!isChanged || busy}
          onPress={discard}
        />
        {onFactory && (
          <Button
            compact
            kind="secondary"
            icon="refresh-outline"
            title={t('tierLimits.factoryButton')}
            disabled={busy}
            onPress={onFactory}
          />
        )}
      </View>
      {!isChanged && !busy && (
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
 * In a row, words start at 280 and the field at 220, and they share a line if both and the gap
 * fit. Spare width is split 999 to 1, so of 100 extra the words take 99.9. Once wrapped, each is
 * alone on its line and grows to fill it.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm, columnGap: spacing.lg },
  // Takes all the room while the field fits beside it.
  words: { flexGrow: 999, flexShrink: 1, flexBasis: 280, gap: 2 },
  control: { flexGrow: 1, flexBasis: 220 },
  save: {
    width: 48,
    height: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.md,
  },
  wide: { flexBasis: '100%' },
  switch: { alignSelf: 'flex-start', minHeight: minTouchTarget, justifyContent: 'center' },
  disabled: { opacity: 0.45 },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.xs,
    minHeight: minTouchTarget - spacing.sm,
    paddingHorizontal: 14,
    borderWidth: 1,
    borderRadius: radius.full,
  },
  end: { gap: spacing.sm },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
});
