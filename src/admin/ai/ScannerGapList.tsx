/*
 * Lists the gaps that the scanner reported, narrowed by search text, kind and status, with two
 * actions on each card. One looks up the brand's directory entry and hands it to the parent
 * through `onOpen`; the other switches the gap between open and resolved. Both run through
 * `attempt`, which keeps the shared `pending` state and reports failures through `onError`. The
 * parent can also withdraw a lookup that is still running, and its result or error is then
 * ignored.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { errorText } from '#/core/errors';
import { Button } from '#/ui/Button';
import { ChipRow } from '#/ui/ChipRow';
import { PagedList } from '#/ui/PagedList';
import { RelativeTime } from '#/ui/RelativeTime';
import { SearchField } from '#/ui/SearchField';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { Card, listRowCardStyle, Pill } from '../kit/dashboard-kit';
import { useDebouncedText } from '../kit/use-debounced-text';
import { usePagedList } from '../kit/use-paged-list';
import {
  type BrandSite,
  findBrandOfGap,
  GAP_KINDS,
  type GapKind,
  type GapStatus,
  type ScannerGap,
  scannerGapsQuery,
  setGapStatus,
} from './brands';

/** Where the scanner found nothing to compare with, to be handled one by one. */
export function ScannerGapList({
  onLookUp,
  onOpen,
  onError,
}: {
  /** Answers whether the lookup that begins now is still wanted. */
  onLookUp: () => () => boolean;
  /** With the brand's entry, if there is one already. */
  onOpen: (gap: ScannerGap, site?: BrandSite) => void;
  /** Null when something new is tried. */
  onError: (text: string | null) => void;
}) {
  const { t } = useTranslation('admin', { keyPrefix: 'brandDirectory' });
  const [search, setSearch] = useState('');
  const [kind, setKind] = useState<GapKind | 'ALL'>('ALL');
  const [status, setStatus] = useState<GapStatus>('OPEN');
  // Kind and status reach the query at once, while the search text passes through the debounce
  // first. All three are part of the query key, so each combination has its own list.
  const { list } = usePagedList(scannerGapsQuery(kind, status, useDebouncedText(search)));
  // The one action under way in the whole list. Any value here disables the buttons on every card,
  // so two actions are not started side by side.
  const [pending, setPending] = useState<{ id: string; step: 'open' | 'status' }>();

  const lookUp = async (gap: ScannerGap) => {
    // Must be called before the request, because it tells the parent that a lookup begins and
    // returns the check for exactly this one.
    const isWanted = onLookUp();
    try {
      // Gives undefined without a request for a brand that was not found or a gap without a
      // domain. It also gives undefined if no entry on the page read has the gap's brand key.
      const site = await findBrandOfGap(gap);
      // Asked only after the answer is there, since the parent may have moved on in the meantime.
      // A late result would otherwise open an entry that nobody is waiting for.
      if (isWanted()) onOpen(gap, site);
    } catch (problem) {
      // A failure that still matters is passed on to `attempt`, which shows it. One from an
      // abandoned lookup ends here, so it does not put an error over what the user does now.
      if (isWanted()) throw problem;
    }
  };

  // Runs one action from start to end: marks it as pending, clears the old error, waits for the
  // work and turns a failure into text. Failures do not leave this function, so the press handlers
  // need no handling of their own.
  const attempt = async (id: string, step: 'open' | 'status', work: () => Promise<void>) => {
    setPending({ id, step });
    onError(null);
    try {
      await work();
    } catch (problem) {
      onError(errorText(problem));
    } finally {
      // Runs after success and failure alike. Without it, a failed action would leave all the
      // buttons disabled.
      setPending(undefined);
    }
  };

  return (
    <PagedList
      {...list}
      keyOf={({ id }) => id}
      header={
        <View style={styles.header}>
          <SearchField value={search} onChange={setSearch} placeholder={t('searchGaps')} />
          <ChipRow
            active={kind}
            onChange={setKind}
            choices={(['ALL', ...GAP_KINDS] as const).map((key) => ({
              key,
              label: t(`gapKind.${key}`),
            }))}
          />
          <ChipRow
            active={status}
            onChange={setStatus}
            choices={(['OPEN', 'RESOLVED'] as const).map((key) => ({
              key,
              label: t(`status.${key}`),
            }))}
          />
        </View>
      }
      empty={<EmptyState icon="checkmark-done-outline" title={t('emptyGaps')} />}
      renderItem={(gap) => {
        const isNew = gap.kind === 'BRAND_NOT_FOUND';
        // Sets both the title of the second button and the status it sends: an open gap is sent as
        // RESOLVED, any other as OPEN.
        const isOpen = gap.status === 'OPEN';
        // Compares the card and the step, so only the pressed button shows that it is busy while
        // the others are merely disabled.
        const isBusy = (step: string) => pending?.id === gap.id && pending.step === step;
        return (
          <GapCard gap={gap}>
            <Button
              compact
              kind="secondary"
              title={t(isNew ? 'addSiteForBrand' : 'editSites')}
              busy={isBusy('open')}
              disabled={!!pending}
              onPress={() =>
                // Without knowing the brand's sites, saving would replace them.
                attempt(gap.id, 'open', () => lookUp(gap))
              }
            />
            <Button
              compact
              kind="secondary"
              title={t(isOpen ? 'markResolved' : 'reopen')}
              busy={isBusy('status')}
              disabled={!!pending}
              onPress={() =>
                attempt(gap.id, 'status', () => setGapStatus(gap.id, isOpen ? 'RESOLVED' : 'OPEN'))
              }
            />
          </GapCard>
        );
      }}
    />
  );
}

/**
 * Shows what is known of one gap; the actions come in as children. The product and the domain may
 * be missing, and their lines are then left out. The kind selects both the label on the pill and
 * the hint below.
 */
function GapCard({ gap, children }: { gap: ScannerGap; children: React.ReactNode }) {
  const { t } = useTranslation('admin', { keyPrefix: 'brandDirectory' });
  return (
    <Card style={[listRowCardStyle, styles.card]}>
      <View style={styles.main}>
        <View style={styles.words}>
          <Txt weight="semibold" numberOfLines={1}>
            {gap.brand_label}
          </Txt>
          {gap.product_label && (
            <Txt size="sm" numberOfLines={2}>
              {gap.product_label}
            </Txt>
          )}
          {gap.domain && (
            <Txt size="sm" color="textSecondary">
              {t('site', { domain: gap.domain })}
            </Txt>
          )}
        </View>
        <View style={styles.end}>
          <Pill label={t(`gapKind.${gap.kind}`)} tone="warning" />
          <Txt size="xs" color="textSecondary">
            {t('occurrences', { count: gap.occurrences })}
          </Txt>
          <RelativeTime iso={gap.last_seen_at} />
        </View>
      </View>
      <Txt size="sm" color="textSecondary">
        {t(`gapKindHint.${gap.kind}`)}
      </Txt>
      <View style={styles.buttons}>{children}</View>
    </Card>
  );
}

const styles = StyleSheet.create({
  header: { gap: spacing.sm, paddingVertical: spacing.md },
  card: { gap: spacing.sm, marginBottom: spacing.sm },
  main: { flexDirection: 'row', gap: spacing.sm },
  words: { flex: 1, gap: 2 },
  end: { alignItems: 'flex-end', gap: spacing.xs },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
});
