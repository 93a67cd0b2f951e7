/*
 * Holds the state of a search and derives from it what the results are asked for. The typed text
 * becomes the query once it settles or is submitted, while the filters and left-out sections count
 * only when advanced search is on and the acting identity has a plan. `AdvancedSearch` edits the
 * state through its setters, and `SearchResults` receives the derived query, sections and filters.
 * Switching advanced search off clears nothing, so the same filters return when it is switched on
 * again.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useScannerAccessGate } from '#/features/billing/scanner-access';
import { IconButton } from '#/ui/IconButton';
import { goBackOr } from '#/ui/navigation';
import { usePageTitle } from '#/ui/page-title';
import { Screen } from '#/ui/Screen';
import { SearchField } from '#/ui/SearchField';
import { SpokenText } from '#/ui/SpokenText';
import { spacing } from '#/ui/tokens';
import { useSettled } from '#/ui/use-settled';
import { AdvancedSearch } from './AdvancedSearch';
import { filtersOf, NO_FILTERS } from './product-filters';
import { SearchResults } from './SearchResults';
import { MAX_QUERY, SECTIONS, type Section } from './search';

/** Finds people, Pages, products, posts and ingredients by one text. */
export function DiscoverScreen() {
  const { t } = useTranslation(['common', 'screens']);
  const title = t('screens:SCREEN-109.title');
  usePageTitle(title);
  const insets = useSafeAreaInsets();
  const { access, pageId } = useScannerAccessGate();
  const [text, setText] = useState('');
  // The keyboard's search key does not wait for the text to settle.
  const [submitted, setSubmitted] = useState<string | null>(null);
  const settled = useSettled(text);
  // An emptied field counts at once, and so does text equal to what was last submitted; otherwise
  // the settled text is used. With 'ser' settled, typing 'serum' leaves the query at 'ser' until
  // the text settles or the search key is pressed. Typing on to 'serums' after that key no longer
  // matches `submitted`, so the settled text counts again.
  const query = (text === '' ? '' : submitted === text ? text : settled).trim();

  const [isAdvanced, setAdvanced] = useState(false);
  const [form, setForm] = useState(NO_FILTERS);
  const [leftOut, setLeftOut] = useState<Section[]>([]);
  // City and brand are typed letter by letter, so they have to settle like the main text. Joined
  // into one string they share one `useSettled`, and equal contents compare as equal, which a
  // fresh object would not. The line break separates them again: 'Lyon\nabc' gives 'Lyon' and
  // 'abc'. This relies on neither value containing a line break.
  const typed = useSettled(`${form.city}\n${form.brand}`).split('\n');
  const inForce = isAdvanced && access === true;
  // The settled city and brand replace those in the form, while ticks, chips and the country apply
  // at once. Undefined makes it a plain search, and `advanced` below is then undefined, too.
  const filters = inForce
    ? filtersOf({ ...form, city: typed[0] ?? '', brand: typed[1] ?? '' })
    : undefined;

  return (
    <Screen scrollable={false}>
      <View style={styles.top}>
        {/* The field says it to the eye. */}
        <SpokenText heading={1}>{title}</SpokenText>
        <IconButton icon="arrow-back" label={t('back')} onPress={() => goBackOr('/(app)/(feed)')} />
        <SearchField
          autoFocus
          value={text}
          onChange={setText}
          maxLength={MAX_QUERY}
          onSubmitEditing={() => setSubmitted(text)}
          placeholder={t('search.placeholder')}
          aria-label={t('search.accessibilityLabel')}
          style={styles.field}
        />
      </View>
      <ScrollView
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[styles.page, { paddingBottom: insets.bottom + spacing.lg }]}
      >
        <AdvancedSearch
          access={access}
          on={isAdvanced}
          onSwitch={setAdvanced}
          form={form}
          onForm={setForm}
          leftOut={leftOut}
          onLeftOut={setLeftOut}
          onPlans={() =>
            router.push({
              pathname: '/(app)/(billing)/plans',
              params: pageId
                ? { for: 'page', pageId, reason: 'search_advanced' }
                : { for: 'profile', reason: 'search_advanced' },
            })
          }
        />
        <SearchResults
          typed={text.trim()}
          query={query}
          sections={inForce ? SECTIONS.filter((section) => !leftOut.includes(section)) : SECTIONS}
          advanced={filters && { filters, pageId }}
        />
      </ScrollView>
    </Screen>
  );
}

const styles = StyleSheet.create({
  top: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.xs,
    paddingVertical: spacing.sm,
    paddingLeft: spacing.sm,
    paddingRight: spacing.md,
  },
  field: { flex: 1 },
  page: { flexGrow: 1, gap: spacing.md, padding: spacing.md, paddingTop: spacing.sm },
});
