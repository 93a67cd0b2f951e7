import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { Icon } from '#/ui/Icon';
import { IconButton } from '#/ui/IconButton';
import { QueryError } from '#/ui/Loaded';
import { RestingRows } from '#/ui/resting-rows';
import { SearchField } from '#/ui/SearchField';
import { LoadingState } from '#/ui/states';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, radius, spacing } from '#/ui/tokens';
import { useSettled } from '#/ui/use-settled';
import { type Addition, ingredientSearchQuery } from './composition';

/** Finds ingredients in the catalog, or takes a name that is not in it. */
export function IngredientPicker({
  additions,
  onAdd,
  onDrop,
}: {
  additions: Addition[];
  onAdd: (addition: Addition) => void;
  onDrop: (addition: Addition) => void;
}) {
  const colors = useColors();
  const { t } = useTranslation('beauty');
  const [text, setText] = useState('');
  const name = text.trim();
  const asked = useSettled(name);
  const query = useQuery(ingredientSearchQuery(asked));
  const add = (addition: Addition) => {
    setText('');
    onAdd(addition);
  };
  return (
    <View style={styles.picker}>
      <Txt size="sm" color="textSecondary">
        {t('productComposition.hint')}
      </Txt>
      <SearchField
        value={text}
        onChange={setText}
        placeholder={t('productComposition.searchPlaceholder')}
      />
      {name.length >= 2 && (
        <View style={[styles.results, { backgroundColor: colors.surface }]}>
          {asked !== name || query.isLoading ? (
            <LoadingState />
          ) : query.error ? (
            <QueryError query={query} />
          ) : query.data?.length ? (
            query.data.map(({ id, inci_name }) => (
              <Tap
                key={id}
                aria-label={inci_name}
                onPress={() => add({ name: inci_name, ingredientId: id })}
                style={styles.result}
              >
                <Txt style={styles.fill}>{inci_name}</Txt>
                <Icon name="add" size={iconSize.md} color={colors.primary} />
              </Tap>
            ))
          ) : (
            <View style={styles.none}>
              <Txt color="textSecondary">{t('productComposition.noResults')}</Txt>
              <Button
                compact
                kind="secondary"
                title={t('productComposition.manualAddButton', { name })}
                onPress={() => add({ name, ingredientId: null })}
              />
            </View>
          )}
        </View>
      )}
      <RestingRows rows={additions}>
        {additions.map((addition) => (
          <View
            key={addition.name}
            style={[styles.addition, { backgroundColor: colors.primaryTint }]}
          >
            <View style={styles.fill}>
              <Txt weight="medium">{addition.name}</Txt>
              {!addition.ingredientId && (
                <Txt size="xs" color="textSecondary">
                  {t('productComposition.pendingReviewBadge')}
                </Txt>
              )}
            </View>
            <IconButton
              removesRow
              icon="close"
              size={iconSize.md}
              label={t('productComposition.remove', { name: addition.name })}
              onPress={() => onDrop(addition)}
            />
          </View>
        ))}
      </RestingRows>
    </View>
  );
}

const styles = StyleSheet.create({
  picker: { gap: 12, paddingHorizontal: spacing.md, paddingBottom: spacing.md },
  results: { borderRadius: radius.md, paddingHorizontal: spacing.md, paddingVertical: spacing.xs },
  result: { flexDirection: 'row', alignItems: 'center', minHeight: minTouchTarget },
  fill: { flex: 1 },
  none: { gap: spacing.sm, paddingVertical: spacing.sm },
  addition: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: spacing.md,
    borderRadius: radius.md,
  },
});
