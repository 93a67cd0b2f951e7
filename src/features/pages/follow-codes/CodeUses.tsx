/*
 * Shows the uses of each code and the history of who used them, both from one loaded set of stats.
 * The chips choose a code and the bar below chooses a period and a search text; filterUses applies
 * the three together on each render, so the filtered list is derived and never kept in state. The
 * filters work only on the uses already loaded, and no choice here asks the server again.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import type { AuthorDirectory } from '#/core/authors';
import { ChipRow } from '#/ui/ChipRow';
import { FilterBar } from '#/ui/FilterBar';
import { InSteps } from '#/ui/InSteps';
import { ListRow } from '#/ui/ListRow';
import { RelativeTime } from '#/ui/RelativeTime';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { filterUses, PERIODS, type Period } from './code-rules';
import type { FollowCodeStats, FollowCodeUse } from './follow-codes';

/**
 * Chip keys are strings, so "all codes" needs a key of its own, which becomes null before it
 * reaches filterUses. A code typed through cleanCode is upper-case and cannot equal it.
 */
const ALL = 'all';

/**
 * readAt is the moment the query finished reading, in milliseconds; people holds the pictures,
 * keyed by account.
 */
type Stats = FollowCodeStats & { people: AuthorDirectory; readAt: number };

/** The people who used the codes. */
export function CodeUses({ stats }: { stats: Stats }) {
  const { t } = useTranslation('pages');
  const { recentUses, byCode, people } = stats;
  const [code, setCode] = useState(ALL);
  const [period, setPeriod] = useState<Period>('all');
  const [search, setSearch] = useState('');
  const filter = { code: code === ALL ? null : code, period, search };
  // Periods count back from when the data was read, not from this render, so a use does not slip
  // out of "7d" merely because the screen stays open.
  const uses = filterUses(recentUses, filter, stats.readAt);
  // Two kinds of empty are told apart. Without any recent use the filter bar is hidden; when the
  // filters reject every use the bar stays, so that they can be changed back.
  return (
    <View style={styles.uses}>
      {byCode.length > 0 && (
        <>
          <Txt heading={2} weight="semibold">
            {t('followCode.breakdownTitle')}
          </Txt>
          <ChipRow
            label={t('followCode.breakdownTitle')}
            inset={spacing.md}
            active={code}
            onChange={setCode}
            choices={[
              { key: ALL, label: `${t('followCode.allCodes')} · ${stats.totalUses}` },
              ...byCode.map((entry) => ({
                key: entry.code,
                label:
                  `${entry.label ?? entry.code} · ${entry.totalUses}` +
                  (entry.status === 'DELETED' ? ` (${t('followCode.status.DELETED')})` : ''),
              })),
            ]}
          />
        </>
      )}
      <Txt heading={2} weight="semibold">
        {t('followCode.historyTitle')}
      </Txt>
      {recentUses.length > 0 && (
        <FilterBar
          search={search}
          onSearch={setSearch}
          placeholder={t('followCode.searchPlaceholder')}
          inset={0}
          active={period}
          onChange={setPeriod}
          choices={(Object.keys(PERIODS) as Period[]).map((key) => ({
            key,
            label: t(`followCode.period.${key}`),
          }))}
        />
      )}
      {uses.length === 0 && (
        <Txt color="textSecondary">
          {t(recentUses.length === 0 ? 'followCode.historyEmpty' : 'followCode.historyNoResults')}
        </Txt>
      )}
      <InSteps items={uses} step={30}>
        {(use) => (
          <UseRow
            key={use.accountId}
            use={use}
            avatarUrl={people[`account:${use.accountId}`]?.avatarUrl}
          />
        )}
      </InSteps>
    </View>
  );
}

/**
 * Shows the code itself, where the chips above prefer its label. avatarUrl is undefined when the
 * directory has no entry for the account.
 */
function UseRow({ use, avatarUrl }: { use: FollowCodeUse; avatarUrl?: string | null }) {
  const { t } = useTranslation('pages');
  const { accountId, displayName, handle, codeUsed, stillFollowing } = use;
  return (
    <ListRow
      title={displayName}
      subtitle={`@${handle} · ${codeUsed}`}
      avatar={{ uri: avatarUrl, name: displayName, seed: accountId, size: 36 }}
      trailing={
        <View style={styles.end}>
          <Txt size="sm" weight="semibold" color={stillFollowing ? 'success' : 'textSecondary'}>
            {t(stillFollowing ? 'followCode.stillFollowing' : 'followCode.unfollowed')}
          </Txt>
          <RelativeTime iso={use.usedAt} />
        </View>
      }
    />
  );
}

const styles = StyleSheet.create({
  uses: { gap: spacing.sm },
  end: { alignItems: 'flex-end' },
});
