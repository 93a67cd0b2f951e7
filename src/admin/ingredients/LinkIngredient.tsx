/*
 * Links a pending name to an ingredient that the catalog already has. The typed text goes trimmed
 * to the list of matches, which waits until typing pauses, asks for results and reports the one
 * pressed. The choice is held above the list, because the button that confirms it stands outside.
 * Success hands the caller a message with the count that linking returned.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { ingredientSearchQuery } from '#/features/catalog/composition/composition';
import { Button } from '#/ui/Button';
import { Card } from '#/ui/Card';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Icon } from '#/ui/Icon';
import { QueryError } from '#/ui/Loaded';
import { SearchField } from '#/ui/SearchField';
import { LoadingState } from '#/ui/states';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, radius, spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { SectionHeader } from '../kit/dashboard-kit';
import { useDebouncedText } from '../kit/use-debounced-text';
import { linkPendingName } from './ingredients';

/** Finds the ingredient that a typed name stands for; the search begins with the name itself. */
export function LinkIngredient({
  name,
  onDone,
}: {
  name: string;
  onDone: (outcome: string) => void;
}) {
  const { t } = useTranslation('admin', { keyPrefix: 'pendingIngredients' });
  const [search, setSearch] = useState(name);
  // Null until a match is pressed, and the button stays disabled for as long.
  const [chosenId, choose] = useState<string | null>(null);
  const link = useAction(async () => {
    // The check also narrows the id to a string for the call. An error from linking skips onDone
    // and is shown above the button, with the choice kept for another try.
    if (chosenId) onDone(t('linkSuccess', { count: await linkPendingName(name, chosenId) }));
  });
  return (
    <Card style={styles.card}>
      <SectionHeader title={t('linkSection.title')} />
      <Txt size="sm" color="textSecondary">
        {t('linkSection.hint')}
      </Txt>
      <SearchField
        value={search}
        onChange={(text) => {
          setSearch(text);
          // A new text brings other matches, and the chosen one may not be among them. Without
          // this, the button could link an ingredient that is no longer on the screen.
          choose(null);
        }}
        placeholder={t('linkSection.searchPlaceholder')}
        autoCapitalize="none"
      />
      <Matches search={search.trim()} chosenId={chosenId} onChoose={choose} />
      <ErrorTooltip message={link.error} />
      <Button
        title={t('linkSection.confirmButton')}
        disabled={!chosenId}
        busy={link.busy}
        onPress={link.run}
      />
    </Card>
  );
}

/**
 * Behaves as a group of radio buttons: the parent holds the single choice, and pressing another
 * match replaces it.
 */
function Matches({
  search,
  chosenId,
  onChoose,
}: {
  search: string;
  chosenId: string | null;
  onChoose: (id: string) => void;
}) {
  const colors = useColors();
  const { t } = useTranslation('admin');
  // Lags behind the text in the field, and the query follows this one.
  const asked = useDebouncedText(search);
  const query = useQuery(ingredientSearchQuery(asked));
  // With fewer than two characters no matches are shown, not even a message that there are none.
  // It stands after the hooks, which have to run on each render.
  if (search.length < 2) return null;
  // After "aq" is typed on to "aqua", the query still holds the matches for "aq" until the
  // debounced text catches up. Showing the loading state keeps those from being pressed as if they
  // answered the new text.
  if (asked !== search || query.isLoading) return <LoadingState />;
  // Loading is ruled out by now, so missing data means a failure. Testing the data and not the
  // error keeps matches on the screen when only a later refresh fails.
  if (!query.data) return <QueryError query={query} />;
  if (query.data.length === 0) {
    return <Txt color="textSecondary">{t('pendingIngredients.linkSection.noResults')}</Txt>;
  }
  return (
    <View role="radiogroup" aria-label={t('pendingIngredients.linkSection.title')}>
      {query.data.map(({ id, inci_name }) => {
        // Shown by tint, weight and a checkmark, and told to screen readers through aria-checked,
        // so it does not rest on color alone.
        const isChosen = id === chosenId;
        return (
          <Tap
            key={id}
            role="radio"
            aria-checked={isChosen}
            aria-label={inci_name}
            onPress={() => onChoose(id)}
            style={[styles.match, isChosen && { backgroundColor: colors.primaryTint }]}
          >
            <Txt weight={isChosen ? 'semibold' : undefined} style={styles.fill}>
              {inci_name}
            </Txt>
            {isChosen && <Icon name="checkmark" size={iconSize.md} color={colors.primary} />}
          </Tap>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.md },
  match: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: minTouchTarget,
    paddingHorizontal: spacing.sm,
    borderRadius: radius.md,
  },
  fill: { flex: 1 },
});
