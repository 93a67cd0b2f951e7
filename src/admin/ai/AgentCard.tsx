/*
 * Draws the frame that the agent cards share: a header that folds and unfolds, a switch, the error
 * of the last switching, and the settings below. Only the folding is kept here; whether the agent
 * is active, held or in error comes from the parent, which also carries out the switching. The
 * sections are plain layout for what a parent puts inside.
 */
import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Card } from '#/ui/Card';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Icon } from '#/ui/Icon';
import { Tap } from '#/ui/Tap';
import { Switch } from '#/ui/ToggleRow';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, spacing } from '#/ui/tokens';

/** An agent: its name, its switch, and its settings once it is unfolded. */
export function AgentCard({
  name,
  isActive,
  isHeld,
  error,
  onSwitch,
  children,
}: {
  name: string;
  /**
   * The switch shows this value and nothing of its own, so it changes when the parent passes a new
   * one.
   */
  isActive: boolean;
  /** While it is being switched or saved. */
  isHeld: boolean;
  /** Why the last switching failed. */
  error: string | null;
  /**
   * Gets the wanted state, not the present one.
   */
  onSwitch: (active: boolean) => void;
  /**
   * Mounted only while the card is unfolded. State held inside these children is lost on folding,
   * so whatever must outlast it, such as typed settings, belongs in the parent.
   */
  children: ReactNode;
}) {
  const colors = useColors();
  const { t } = useTranslation('admin');
  // Starts folded. The error is drawn outside the folded part, so a failed switching shows in
  // either state.
  const [isOpen, setOpen] = useState(false);
  return (
    <Card style={styles.card}>
      <View style={styles.header}>
        <Tap
          aria-label={t(`feedDistributionAgents.${isOpen ? 'collapseLabel' : 'expandLabel'}`, {
            name,
          })}
          aria-expanded={isOpen}
          onPress={() => setOpen(!isOpen)}
          style={styles.title}
        >
          <Icon
            name={isOpen ? 'chevron-down' : 'chevron-forward'}
            size={iconSize.sm}
            color={colors.textSecondary}
          />
          <Txt weight="bold" style={styles.shrink}>
            {name}
          </Txt>
        </Tap>
        <Txt size="sm" color="textSecondary">
          {t('feedDistributionAgents.activeLabel')}
        </Txt>
        <Switch
          label={t('feedDistributionAgents.activateSwitchLabel', { name })}
          value={isActive}
          disabled={isHeld}
          onChange={onSwitch}
        />
      </View>
      <ErrorTooltip message={error} />
      {isOpen && <View style={styles.body}>{children}</View>}
    </Card>
  );
}

/** A part of an agent's settings. */
export const AgentSection = ({
  title,
  hint,
  children,
}: {
  title: string;
  hint?: string;
  children: ReactNode;
}) => (
  <View style={styles.section}>
    <Txt heading={2} weight="bold">
      {title}
    </Txt>
    {hint && (
      <Txt size="sm" color="textSecondary">
        {hint}
      </Txt>
    )}
    {children}
  </View>
);

const styles = StyleSheet.create({
  card: { gap: spacing.sm },
  header: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  title: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: minTouchTarget,
  },
  shrink: { flexShrink: 1 },
  body: { gap: spacing.lg, paddingTop: spacing.sm },
  section: { gap: spacing.sm },
});
