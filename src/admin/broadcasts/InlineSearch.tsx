/*
 * Searches while the user types and hands the chosen row to the parent, which can then show it as
 * a chip. What is typed passes through a debounce before it reaches the query, so the raw and the
 * delayed text can differ for a moment, and the messages wait until they agree. Found rows are
 * revealed in steps from data already loaded; asking for more sends no new request.
 */
import { keepPreviousData, useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Icon } from '#/ui/Icon';
import { IconButton } from '#/ui/IconButton';
import { ListRow } from '#/ui/ListRow';
import { SearchField } from '#/ui/SearchField';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, radius, spacing } from '#/ui/tokens';
import { useDebouncedText } from '../kit/use-debounced-text';
import type { AdminSearchRow, searchAdminAccounts } from '../search/search';

/** How many more rows are shown at a time. */
const STEP = 5;

/** A small search inside a card, for the choice of one Page, person or thing. */
export function InlineSearch({
  search,
  minLength = 2,
  placeholder,
  emptyText,
  onSelect,
}: {
  /** One of the searches in `search.ts`, or a query of that form. */
  search: (query: string) => ReturnType<typeof searchAdminAccounts>;
  /** From how many characters on something is searched; with 0 all is listed at first. */
  minLength?: number;
  placeholder: string;
  emptyText: string;
  onSelect: (row: AdminSearchRow) => void;
}) {
  const { t } = useTranslation('admin');
  const [typed, setTyped] = useState('');
  const [shown, setShown] = useState(STEP);
  const text = useDebouncedText(typed);
  // Uses the raw text, so rows vanish as soon as too little is left, without waiting for the
  // debounce. With a minLength of 0 it is true even for an empty field.
  const isSearch = typed.trim().length >= minLength;
  // The delayed text has to be long enough as well, since it is what gets searched: with a minimum
  // of 2, quickly typed "an" sends nothing while the delayed text is still "a". Keeping the
  // previous data leaves the old rows up while the next ones load, so the list does not flicker.
  const { data, error, isFetching } = useQuery({
    ...search(text),
    enabled: isSearch && text.length >= minLength,
    placeholderData: keepPreviousData,
  });
  // An error hides the rows kept from an earlier search, which would not belong to the text in the
  // field.
  const rows = (isSearch && !error && data) || [];
  // True when the result on hand belongs to what is typed. With "anna" in the field and "ann"
  // still the delayed text it is false, so neither the empty text nor the error shows too early.
  const isSettled = !isSearch || (text === typed.trim() && !isFetching);
  return (
    <View>
      <SearchField
        value={typed}
        onChange={(value) => {
          setTyped(value);
          // Starts again at five rows, or a list opened to fifteen would stay that long for the
          // next search.
          setShown(STEP);
        }}
        placeholder={placeholder}
        autoCapitalize="none"
      />
      {isSearch && error && isSettled ? (
        <ErrorTooltip message={t('notificationBroadcast.searchFailed')} style={styles.note} />
      ) : (
        typed.trim() !== '' &&
        rows.length === 0 &&
        isSettled && (
          <Txt size="sm" color="textSecondary" role="status" style={styles.note}>
            {emptyText}
          </Txt>
        )
      )}
      {rows.slice(0, shown).map((row) => (
        <ListRow
          key={row.id}
          title={row.title}
          subtitle={row.subtitle}
          avatar={{ name: row.title, seed: row.id, uri: row.avatarUri, size: 32 }}
          accessibilityLabel={row.title}
          onPress={() => onSelect(row)}
        />
      ))}
      {rows.length > shown && (
        <Button
          kind="ghost"
          compact
          title={t('notificationBroadcast.loadMore')}
          onPress={() => setShown(shown + STEP)}
        />
      )}
    </View>
  );
}

/** What was chosen, until it is taken back. */
export function SelectedChip({ label, onClear }: { label: string; onClear: () => void }) {
  // The background below is the success colour with 1A appended as its alpha part, about 10
  // percent, which works for a colour written as six hex digits.
  const colors = useColors();
  const { t } = useTranslation('common');
  return (
    <View style={[styles.chosen, { backgroundColor: `${colors.success}1A` }]}>
      <Icon name="checkmark-circle" size={iconSize.md} color={colors.success} />
      <Txt size="sm" weight="semibold" numberOfLines={1} style={styles.label}>
        {label}
      </Txt>
      <IconButton icon="close-circle" label={t('cancel')} color="textSecondary" onPress={onClear} />
    </View>
  );
}

const styles = StyleSheet.create({
  note: { marginTop: spacing.sm },
  chosen: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: minTouchTarget,
    paddingLeft: 12,
    borderRadius: radius.md,
  },
  label: { flex: 1 },
});
