import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet } from 'react-native';
import { CenteredContainer } from '#/ui/CenteredContainer';
import { spacing } from '#/ui/tokens';
import { useRowActions } from '#/ui/use-row-actions';
import { AdminTabBar } from '../kit/AdminTabBar';
import { useDebouncedText } from '../kit/use-debounced-text';
import { usePagedList } from '../kit/use-paged-list';
import { AdminSidebarShell } from '../shell/AdminSidebarShell';
import { useAddDraft } from './AddForm';
import { reservedTermsQuery } from './access-gate';
import { DomainsCard } from './DomainsCard';
import { RequirementsCard } from './RequirementsCard';
import { ReservedTerms } from './ReservedTerms';

/** Who gets in, who may do what, and which names are taken. */
export function AdminAccessGateScreen() {
  const { t } = useTranslation(['admin', 'screens']);
  const [tab, setTab] = useState<'ACCESS' | 'BRANDS'>('ACCESS');
  const [newDomain, newTerm] = [useAddDraft(), useAddDraft()];
  const [search, setSearch] = useState('');
  const sought = useDebouncedText(search);
  const terms = usePagedList(reservedTermsQuery(sought));
  const switches = useRowActions();
  const isCounted = !terms.loading && !terms.failed && !sought;
  return (
    <AdminSidebarShell
      activeKey="accessGate"
      title={t('screens:SCREEN-233.title')}
      subtitle={t('screens:SCREEN-233.description')}
    >
      <AdminTabBar
        value={tab}
        onChange={setTab}
        tabs={[
          { key: 'ACCESS', label: t('accessGate.tabs.access') },
          {
            key: 'BRANDS',
            label: isCounted
              ? t('accessGate.tabs.brandsCount', { count: terms.total })
              : t('accessGate.tabs.brands'),
          },
        ]}
      />
      {tab === 'ACCESS' ? (
        <CenteredContainer contentContainerStyle={styles.cards} keyboardShouldPersistTaps="handled">
          <RequirementsCard switches={switches} />
          <DomainsCard draft={newDomain} switches={switches} />
        </CenteredContainer>
      ) : (
        <CenteredContainer scrollable={false}>
          <ReservedTerms terms={terms} draft={newTerm} search={search} onSearch={setSearch} />
        </CenteredContainer>
      )}
    </AdminSidebarShell>
  );
}

const styles = StyleSheet.create({
  cards: { gap: spacing.lg, padding: spacing.md, paddingBottom: spacing.xl },
});
