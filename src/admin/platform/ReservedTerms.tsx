/*
 * Shows the paged list of reserved terms, with a form to add one and a search field in its header.
 * The parent owns the pages, the draft and the search text, while the row actions live here, keyed
 * by the id of the term. Adding and removing have the list read again through `access-gate`.
 * Flipping a term on or off instead patches its row, after the change was stored.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Icon } from '#/ui/Icon';
import { IconButton } from '#/ui/IconButton';
import { PagedList } from '#/ui/PagedList';
import { SearchField } from '#/ui/SearchField';
import { Switch } from '#/ui/ToggleRow';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, spacing } from '#/ui/tokens';
import { useRowActions } from '#/ui/use-row-actions';
import { SectionHeader } from '../kit/dashboard-kit';
import type { usePagedList } from '../kit/use-paged-list';
import { AddForm, type useAddDraft } from './AddForm';
import {
  addReservedNameTerm,
  type ReservedNameTerm,
  removeReservedNameTerm,
  setReservedNameTermActive,
} from './access-gate';
import { GateCard } from './GateCard';

/** Names of brands that nobody else may take. */
export function ReservedTerms({
  terms,
  draft,
  search,
  onSearch,
}: {
  /**
   * Must be the pages for the current `search`: the field just reports its text, and nothing here
   * filters the rows.
   */
  terms: ReturnType<typeof usePagedList<ReservedNameTerm>>;
  draft: ReturnType<typeof useAddDraft>;
  search: string;
  onSearch: (text: string) => void;
}) {
  const { t } = useTranslation('admin');
  // One set of actions serves all rows. Being busy is asked by row id, but `error` is shared and
  // is handed to the form in the header, not to the row that failed.
  const switches = useRowActions();
  return (
    <PagedList
      {...terms.list}
      keyOf={({ id }) => id}
      header={
        <View style={styles.header}>
          <GateCard>
            <SectionHeader title={t('accessGate.reservedTerms.sectionTitle')} />
            <Txt size="sm" color="textSecondary">
              {t('accessGate.reservedTerms.sectionHint')}
            </Txt>
            <AddForm
              draft={draft}
              namePlaceholder={t('accessGate.reservedTerms.newTermPlaceholder')}
              reasonPlaceholder={t('accessGate.reservedTerms.reasonPlaceholder')}
              button={t('accessGate.reservedTerms.addButton')}
              maxLength={60}
              add={addReservedNameTerm}
              error={switches.error}
            />
            <SearchField
              value={search}
              onChange={onSearch}
              placeholder={t('accessGate.reservedTerms.searchPlaceholder')}
            />
          </GateCard>
        </View>
      }
      empty={
        <Txt color="textSecondary" center>
          {t('accessGate.reservedTerms.empty')}
        </Txt>
      }
      renderItem={(row) => (
        <Term
          row={row}
          busy={switches.isBusy(row.id)}
          onActive={(active) =>
            switches.run(row.id, async () => {
              // Has to come first: if it throws, the row is not patched and the switch goes on
              // showing the stored value.
              await setReservedNameTermActive(row.id, active);
              // `setReservedNameTermActive` does not have the list read again, so without this the
              // switch would stay at its old value after a change that went well. The other fields
              // of the row are kept.
              terms.updateRow(
                ({ id }) => id === row.id,
                (shown) => ({ ...shown, is_active: active }),
              );
            })
          }
          onRemove={() => switches.run(row.id, () => removeReservedNameTerm(row.id))}
        />
      )}
    />
  );
}

/**
 * Draws one term and keeps no state: what it shows comes from the row, and what is pressed goes
 * back through the two callbacks. An inactive term is marked by a line of text and an icon as well
 * as by its paler colour, so the state can be read without telling the colours apart.
 */
function Term({
  row: { term, reason, is_active },
  busy,
  onActive,
  onRemove,
}: {
  row: ReservedNameTerm;
  /**
   * Covers both actions, since they run under the same row id: a term cannot be removed from here
   * while its switch is being stored, nor flipped while it is being removed.
   */
  busy: boolean;
  /**
   * Gets the state that is wanted, not the one that is shown.
   */
  onActive: (active: boolean) => void;
  onRemove: () => void;
}) {
  const { t } = useTranslation('admin');
  const colors = useColors();
  return (
    <View style={[styles.term, { borderColor: colors.border }]}>
      <View style={styles.words}>
        <Txt weight="semibold" color={is_active ? 'textPrimary' : 'textSecondary'}>
          {term}
        </Txt>
        {reason && (
          <Txt size="sm" color="textSecondary">
            {reason}
          </Txt>
        )}
        {!is_active && (
          <View style={styles.inactive}>
            <Icon name="pause-circle-outline" size={iconSize.sm} color={colors.textSecondary} />
            <Txt size="sm" color="textSecondary" style={styles.words}>
              {t('accessGate.reservedTerms.inactive')}
            </Txt>
          </View>
        )}
      </View>
      <Switch
        label={t('accessGate.reservedTerms.activeSwitchLabel', { term })}
        value={is_active}
        disabled={busy}
        onChange={onActive}
      />
      <IconButton
        removesRow
        icon="trash-outline"
        label={t('accessGate.reservedTerms.removeLabel', { term })}
        disabled={busy}
        onPress={onRemove}
      />
    </View>
  );
}

/**
 * `words` serves twice: for the column of texts, which takes the free width and pushes the switch
 * and the button to the end of the row, and for the label beside the pause icon.
 */
const styles = StyleSheet.create({
  header: { paddingVertical: spacing.md },
  term: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: 64,
    paddingVertical: spacing.sm,
    borderBottomWidth: 1,
  },
  words: { flex: 1, gap: 2 },
  inactive: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
});
