import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { ConfirmSheet } from '#/ui/ConfirmSheet';
import { formatDateTime } from '#/ui/dates';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { ChoiceChips } from '../kit/ChoiceChips';
import { Pill } from '../kit/dashboard-kit';
import { Section } from '../kit/Section';
import { useConfirmed } from '../kit/use-confirmed';
import { useMayStaff } from '../roles';
import type { EntityDetail } from './AdminEntityDetail';
import { changeEntity, type SubscriptionHistoryEntry, setTier } from './entities';

type Props = Pick<EntityDetail, 'entity' | 'isDeleted' | 'tier' | 'tiers' | 'history'>;

export function TierSection({ entity, isDeleted, tier, tiers, history }: Props) {
  const { t, i18n } = useTranslation('admin');
  const mayGive = useMayStaff('PERM-PRICING');
  const [chosen, setChosen] = useState<string | null>(null);
  const [isSaved, setSaved] = useState(false);
  const change = async (next: string, seen: string) => {
    await changeEntity(entity, () => setTier(entity, next, seen));
    setSaved(true);
  };
  const giving = useAction((next: string) => change(next, tier));
  // As it was when the question was asked.
  const [ending, setEnding] = useState({ tier, message: '' });
  const taking = useConfirmed(() => change('FREE', ending.tier));
  const labelOf = (key: string) => t(tierLabel(key), { defaultValue: key });
  const askToEnd = () => {
    const endsAt = history.find(({ status }) => status === 'ACTIVE')?.endsAt;
    const waiting = history.find(({ status }) => status === 'PAUSED');
    const plan = labelOf(tier);
    const date = formatDateTime(endsAt, i18n.language, 'shortDate');
    const question = endsAt
      ? t('entityDetail.endPaidTier', { plan, date })
      : t('entityDetail.endGivenTier', { plan });
    const next = waiting && t('entityDetail.resumeTier', { plan: labelOf(waiting.tier) });
    setEnding({ tier, message: next ? `${question} ${next}` : question });
    taking.ask();
  };
  const choose = (next: string) => {
    setChosen(next);
    setSaved(false);
    if (next === 'FREE') askToEnd();
    else void giving.run(next);
  };
  return (
    <Section
      title={t('entityDetail.subscriptionTierTitle')}
      hint={mayGive ? t('entityDetail.subscriptionTierHint') : undefined}
      error={chosen === 'FREE' ? taking.error : giving.error}
      done={isSaved ? t('entityDetail.subscriptionTierSaved') : null}
    >
      {mayGive && (
        <ChoiceChips
          label={t('entityDetail.subscriptionTierTitle')}
          choices={tiers.map((key) => ({ key, label: labelOf(key) }))}
          value={tier}
          pending={giving.busy ? chosen : null}
          disabled={isDeleted}
          onChange={choose}
        />
      )}
      <ConfirmSheet
        {...taking.question}
        danger
        message={ending.message}
        confirmLabel={t('entityDetail.endTier')}
      />
      <Txt heading={3} size="sm" weight="bold">
        {t('entityDetail.subscriptionHistoryTitle')}
      </Txt>
      {history.length === 0 && (
        <Txt size="sm" color="textSecondary">
          {t('entityDetail.subscriptionHistoryEmpty')}
        </Txt>
      )}
      {history.map((entry) => (
        <HistoryRow key={entry.id} {...entry} />
      ))}
    </Section>
  );
}

export const tierLabel = (tier: string) =>
  `entityDetail.subscriptionTierLabels.${tier}` as 'loading';

function HistoryRow({ tier, status, startsAt, endsAt }: SubscriptionHistoryEntry) {
  const { t, i18n } = useTranslation('admin');
  const date = (moment: string | null) => formatDateTime(moment, i18n.language, 'shortDate');
  return (
    <View style={styles.row}>
      <View style={styles.words}>
        <Txt size="sm" weight="semibold">
          {t(tierLabel(tier), { defaultValue: tier })}
        </Txt>
        <Txt size="xs" color="textSecondary">
          {`${date(startsAt)} → ${date(endsAt)}`}
        </Txt>
      </View>
      <Pill
        label={t(`entityDetail.subscriptionHistoryStatus.${status}` as 'loading', {
          defaultValue: status,
        })}
        tone={status === 'ACTIVE' ? 'primary' : 'neutral'}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  words: { flex: 1 },
});
