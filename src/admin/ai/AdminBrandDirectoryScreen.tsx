/*
 * Shows two tabbed lists, the stored brand sites and the scanner's gaps, and puts an edit form
 * over them when an entry is picked. Both lists call `open` with a draft; while a draft is set the
 * column with the tabs is hidden by style rather than unmounted, so its state lasts until the form
 * closes. The form reports back through `onClose`, which drops the draft and may leave a notice
 * above the lists. Tab changes and openings both go through `turn`, which outdates a gap lookup
 * that is still under way.
 */
import { useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { Notice } from '#/ui/Notice';
import { PagedList } from '#/ui/PagedList';
import { SearchField } from '#/ui/SearchField';
import { EmptyState } from '#/ui/states';
import { spacing } from '#/ui/tokens';
import { AdminTabBar } from '../kit/AdminTabBar';
import { DASHBOARD_MAX_WIDTH } from '../kit/dashboard-kit';
import { useDebouncedText } from '../kit/use-debounced-text';
import { usePagedList } from '../kit/use-paged-list';
import { AdminSidebarShell } from '../shell/AdminSidebarShell';
import { type BrandDraft, BrandForm } from './BrandForm';
import { BrandSiteCard } from './BrandSiteCard';
import { type BrandSite, brandSitesQuery } from './brands';
import { ScannerGapList } from './ScannerGapList';

/**
 * The domains stay empty here because the form reads them from `site` whenever a draft carries
 * one; the text in `domains` counts for new entries only.
 */
const draftOf = (site: BrandSite): BrandDraft => ({ site, label: site.brand_label, domains: '' });

/** The official sites with which the scanner compares products, and where it lacks one. */
export function AdminBrandDirectoryScreen() {
  const { t } = useTranslation(['admin', 'screens']);
  const [tab, setTab] = useState<'SITES' | 'GAPS'>('SITES');
  // One notice serves both tabs, so changing the tab or opening a form clears it. It sits inside
  // the column that is hidden behind the form, and so is seen only once the form is gone.
  const [notice, setNotice] = useState<{ text: string; tone: 'success' | 'danger' }>();
  // Undefined means the lists are in front. The object's identity matters as well: `onClose`
  // compares it to tell this opening from a later one.
  const [draft, setDraft] = useState<BrandDraft>();
  // A lookup that answers after its person has turned to something else opens nothing.
  const lastTurn = useRef({});
  // Marks a new turn and returns a check that holds until `turn` is called again. A fresh object
  // is used as the mark because two objects are never equal: if lookup A starts and then lookup B,
  // A's check gives false and B's gives true.
  const turn = () => {
    const mine = {};
    lastTurn.current = mine;
    return () => lastTurn.current === mine;
  };
  // Takes a turn itself, so that a lookup still waiting is outdated by a form opened from either
  // list.
  const open = (chosen: BrandDraft) => {
    turn();
    setNotice(undefined);
    setDraft(chosen);
  };
  return (
    <AdminSidebarShell
      activeKey="brandDirectory"
      title={t('screens:SCREEN-237.title')}
      subtitle={t('screens:SCREEN-237.description')}
    >
      {/* Stay behind the form, with their searches and as far as they were scrolled. */}
      <View style={[styles.column, draft && styles.hidden]}>
        <AdminTabBar
          value={tab}
          onChange={(chosen) => {
            turn();
            setNotice(undefined);
            setTab(chosen);
          }}
          tabs={[
            { key: 'SITES', label: t('brandDirectory.tabs.sites') },
            { key: 'GAPS', label: t('brandDirectory.tabs.gaps') },
          ]}
        />
        {notice && <Notice {...notice} style={styles.notice} />}
        <View style={[styles.fill, tab !== 'SITES' && styles.hidden]}>
          <BrandSiteList onOpen={open} />
        </View>
        <View style={[styles.fill, tab !== 'GAPS' && styles.hidden]}>
          <ScannerGapList
            onLookUp={turn}
            onOpen={(gap, site) =>
              open(
                site
                  ? draftOf(site)
                  : {
                      label: gap.brand_label,
                      domains: gap.kind === 'BRAND_NOT_FOUND' ? '' : (gap.domain ?? ''),
                    },
              )
            }
            onError={(text) => setNotice(text ? { text, tone: 'danger' } : undefined)}
          />
        </View>
      </View>
      {/* After the lists: the keyboard goes on from where it was in them. */}
      {draft && (
        <BrandForm
          draft={draft}
          onClose={(done) => {
            // Saved after "back", it must not close the form that was opened since.
            setDraft((now) => (now === draft ? undefined : now));
            // `done` is missing when the person just goes back, and then the notice stays as it
            // was.
            if (done) setNotice({ text: done, tone: 'success' });
          }}
        />
      )}
    </AdminSidebarShell>
  );
}

/**
 * Keeps the search text in its own state, which survives an open form and a change of tab because
 * the list stays mounted through both. The add button hands over an empty draft without a site,
 * which the form takes as a new brand.
 */
function BrandSiteList({ onOpen }: { onOpen: (draft: BrandDraft) => void }) {
  const { t } = useTranslation('admin', { keyPrefix: 'brandDirectory' });
  const [search, setSearch] = useState('');
  // The field shows `search` at once, while the query gets the debounced text, so not every
  // keystroke becomes a request.
  const { list } = usePagedList(brandSitesQuery(useDebouncedText(search)));
  return (
    <PagedList
      {...list}
      keyOf={({ id }) => id}
      header={
        <View style={styles.header}>
          <SearchField value={search} onChange={setSearch} placeholder={t('searchSites')} />
          <Button
            compact
            icon="add-circle-outline"
            title={t('addBrand')}
            onPress={() => onOpen({ label: '', domains: '' })}
          />
        </View>
      }
      empty={<EmptyState icon="globe-outline" title={t('emptySites')} />}
      renderItem={(site) => <BrandSiteCard site={site} onPress={() => onOpen(draftOf(site))} />}
    />
  );
}

const styles = StyleSheet.create({
  column: { flex: 1, width: '100%', maxWidth: DASHBOARD_MAX_WIDTH, alignSelf: 'center' },
  fill: { flex: 1 },
  hidden: { display: 'none' },
  notice: { marginHorizontal: spacing.md, marginTop: spacing.sm },
  header: { gap: spacing.md, paddingVertical: spacing.md },
});
