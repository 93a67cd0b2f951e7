/*
 * Shows five numbers and the date the profile was created. Three of the numbers come in as props,
 * while the two about friend requests are read here when the card is visible. A missing number
 * appears as a dash, so the card can open before everything has loaded.
 */
import { useQuery } from '@tanstack/react-query';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { CenteredCard } from '#/ui/CenteredCard';
import { formatNumericDate } from '#/ui/dates';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { openRequestsQuery } from '../friends/friends';
import type { Profile, ProfileCounts } from '../profile';

export function StatsCard({
  visible,
  profile,
  counts,
  onClose,
}: {
  visible: boolean;
  profile: Profile;
  counts?: ProfileCounts;
  onClose: () => void;
}) {
  const { t, i18n } = useTranslation(['pages', 'common']);
  // The card stays mounted while closed, so enabled keeps it from reading requests that nobody
  // sees. Numbers already read stay in data after closing.
  const { data: requests } = useQuery({
    ...openRequestsQuery(profile.account_id),
    enabled: visible,
  });
  // The labels are also the React keys of the rows, so no two may have the same text in any
  // language. A count of 0 is shown as 0, since ?? replaces only a missing value.
  const rows: [label: string, value: number | undefined][] = [
    [t('myProfile.statsPosts'), counts?.posts],
    [t('myProfile.statsFollowing'), counts?.following],
    [t('myProfile.statsFriends'), counts?.friends],
    [t('myProfile.statsFriendRequestsSent'), requests?.sent],
    [t('myProfile.statsFriendRequestsPending'), requests?.received],
  ];
  return (
    <CenteredCard visible={visible} onClose={onClose} label={t('myProfile.statsModalTitle')}>
      <Txt heading={2} size="lg" weight="bold">
        {t('myProfile.statsModalTitle')}
      </Txt>
      {rows.map(([label, value]) => (
        <View key={label} style={styles.row}>
          <Txt size="sm" color="textSecondary" style={styles.label}>
            {label}
          </Txt>
          <Txt weight="semibold">{value ?? '–'}</Txt>
        </View>
      ))}
      <Txt size="sm" color="textSecondary">
        {t('myProfile.statsMemberSince', {
          date: formatNumericDate(profile.created_at, i18n.language),
        })}
      </Txt>
      <Button kind="secondary" title={t('common:close')} onPress={onClose} />
    </CenteredCard>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: spacing.md },
  label: { flex: 1 },
});
