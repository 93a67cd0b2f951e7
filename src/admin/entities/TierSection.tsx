import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { formatDateTime } from '#/ui/dates';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { ChoiceChips } from '../kit/ChoiceChips';
import { Pill } from '../kit/dashboard-kit';
import { Section } from '../kit/Section';
import { useMayStaff } from '../roles';
import type { EntityDetail } from './AdminEntityDetail';
import { changeEntity, type SubscriptionHistoryEntry, setTier } from './entities';

type Props = Pick<EntityDetail, 'entity' | 'isDeleted' | 'tier' | 'tiers' | 'history'>;

export function TierSection({ entity, isDeleted, tier, tiers, history }: Props) {
  const { t } = useTranslation('admin');
  const mayGive = useMayStaff('PERM-PRICING');
  const [chosen, setChosen] = useState<string | null>(null);
  const [isSaved, setSaved] = useState(false);
  const { run, busy, error } = useAction(async (next: string) => {
    await changeEntity(entity, () => setTier(entity, next, tier));
    setSaved(true);
  });
  const give = (next: string) => {
    setChosen(next);
    setSaved(false);
    void run(next);
  };
  return (
    <Section
      title={t('entityDetail.subscriptionTierTitle')}
      hint={mayGive ? t('entityDetail.subscriptionTierHint') : undefined}
      error={error}
      done={isSaved ? t('entityDetail.subscriptionTierSaved') : null}
    >
      {mayGive && (
        <ChoiceChips
          label={t('entityDetail.subscriptionTierTitle')}
          choices={tiers.map((key) => ({ key, label: t(tierLabel(key), { defaultValue: key }) }))}
          value={tier}
          pending={busy ? chosen : null}
          disabled={isDeleted}
          onChange={give}
        />
      )}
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
