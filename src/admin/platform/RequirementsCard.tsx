/*
 * Shows two switches, email and phone, for each listed action that has a stored requirement. The
 * rows come from `requirementsQuery`; a flip goes through `switches.run` to
 * `setAccessGateRequirement`, along with the row as it stood on the screen. `switches` belongs to
 * the parent, and its error appears once, above the rows.
 */
import { useQuery } from '@tanstack/react-query';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { ToggleRow } from '#/ui/ToggleRow';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { spacing } from '#/ui/tokens';
import type { RowActions } from '#/ui/use-row-actions';
import { SectionHeader } from '../kit/dashboard-kit';
import {
  type AccessGateRequirement,
  requirementsQuery,
  setAccessGateRequirement,
} from './access-gate';
import { GateCard, GateSection } from './GateCard';

/**
 * Decides which requirements are shown and in what order: a stored one whose key is not here stays
 * out. Each key also names a text under `accessGate.requirements.actions`.
 */
const ACTIONS = ['POST_CREATE', 'SELLER_CONTACT', 'FRIEND_REQUEST'] as const;

/** What only those may do who have proved an address or a number. */
export function RequirementsCard({ switches }: { switches: RowActions }) {
  const { t } = useTranslation('admin');
  const query = useQuery(requirementsQuery);
  return (
    <GateCard>
      <SectionHeader title={t('accessGate.requirements.sectionTitle')} />
      <Txt size="sm" color="textSecondary">
        {t('accessGate.requirements.sectionHint')}
      </Txt>
      <ErrorTooltip message={switches.error} />
      <GateSection query={query}>
        {(requirements) =>
          ACTIONS.map((key) => {
            // Matched by key, so the order in which the database answers does not matter.
            const row = requirements.find(({ action_key }) => action_key === key);
            // An action without a stored row is left out: there would be no flags to show, nor any
            // to send as seen.
            return row && <Requirement key={key} action={key} row={row} switches={switches} />;
          })
        }
      </GateSection>
    </GateCard>
  );
}

function Requirement({
  action,
  row,
  switches,
}: {
  action: (typeof ACTIONS)[number];
  row: AccessGateRequirement;
  switches: RowActions;
}) {
  const { t } = useTranslation('admin');
  const colors = useColors();
  // Both are sent together: with two changes under way, the second would undo the first.
  const key = `requirement:${action}`;
  const name = t(`accessGate.requirements.actions.${action}`);
  // Carries just the flipped flag; the other is filled in from `row`. With email on and phone off,
  // flipping phone sends both as on, and the old pair as seen.
  const change = (flags: Parameters<typeof setAccessGateRequirement>[1]) =>
    switches.run(key, () => setAccessGateRequirement(row, flags));
  // Both switches show `row` and keep no value of their own, so they move once a changed row
  // arrives. They ask `isBusy` with the same key, so a change to one also holds the other.
  return (
    <View style={[styles.action, { borderColor: colors.border }]}>
      <Txt weight="semibold">{name}</Txt>
      <ToggleRow
        title={t('accessGate.requirements.emailLabel')}
        label={t('accessGate.requirements.emailSwitchLabel', { action: name })}
        value={row.requires_email_verified}
        disabled={switches.isBusy(key)}
        onChange={(value) => change({ requires_email_verified: value })}
      />
      <ToggleRow
        title={t('accessGate.requirements.phoneLabel')}
        label={t('accessGate.requirements.phoneSwitchLabel', { action: name })}
        value={row.requires_phone_verified}
        disabled={switches.isBusy(key)}
        onChange={(value) => change({ requires_phone_verified: value })}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  action: { borderTopWidth: 1, paddingTop: spacing.md },
});
