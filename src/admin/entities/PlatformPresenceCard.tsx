import { queryOptions, useQuery } from '@tanstack/react-query';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { supabase } from '#/core/client';
import { unwrapJson } from '#/core/errors';
import { formatDateTime } from '#/ui/dates';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { Pill } from '../kit/dashboard-kit';
import { Section } from '../kit/Section';
import { entityKey } from './entities';
import { LoadedUnlessRefused } from './LoadedUnlessRefused';

const PLATFORMS = ['web', 'android', 'ios'] as const;

export interface PlatformPresenceEntry {
  platform: (typeof PLATFORMS)[number];
  firstSeenAt: string;
  lastSeenAt: string;
}

const presenceQuery = (accountId: string) =>
  queryOptions({
    queryKey: [...entityKey({ type: 'account', id: accountId }), 'presence'],
    queryFn: async () =>
      unwrapJson<{ platforms: PlatformPresenceEntry[] }>(
        await supabase.rpc('admin_get_account_platform_presence', { p_account_id: accountId }),
      ).platforms,
  });

/** On which platforms an account was used, and when. */
export function PlatformPresenceCard({ accountId }: { accountId: string }) {
  const { t } = useTranslation('admin');
  const query = useQuery(presenceQuery(accountId));
  return (
    <LoadedUnlessRefused query={query}>
      {(entries) => (
        <Section title={t('platformPresence.title')} hint={t('platformPresence.hint')}>
          {PLATFORMS.map((platform) => (
            <PresenceRow
              key={platform}
              platform={platform}
              entry={entries.find((entry) => entry.platform === platform)}
            />
          ))}
        </Section>
      )}
    </LoadedUnlessRefused>
  );
}

function PresenceRow({
  platform,
  entry,
}: Pick<PlatformPresenceEntry, 'platform'> & { entry?: PlatformPresenceEntry }) {
  const { t, i18n } = useTranslation('admin');
  return (
    <View style={styles.row}>
      <View style={styles.words}>
        <Txt size="sm" weight="semibold">
          {t(`platformPresence.platforms.${platform}`)}
        </Txt>
        <Txt size="xs" color="textSecondary">
          {entry
            ? t('platformPresence.seen', {
                last: formatDateTime(entry.lastSeenAt, i18n.language, 'short'),
                first: formatDateTime(entry.firstSeenAt, i18n.language, 'shortDate'),
              })
            : t('platformPresence.never')}
        </Txt>
      </View>
      <Pill
        label={t(entry ? 'platformPresence.used' : 'platformPresence.notUsed')}
        tone={entry ? 'success' : 'neutral'}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  words: { flex: 1 },
});
