/*
 * Shows the products that hold one typed name, and below them two ways to settle it: linking to an
 * existing ingredient or creating one. Either form reports a text through `onDone`, which replaces
 * both forms with that text and starts the countdown to `onClose`. An empty list without an
 * outcome means that the name is no longer pending.
 */
import { useQuery } from '@tanstack/react-query';
import { router, useIsFocused } from 'expo-router';
import { useEffect, useEffectEvent, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { CachedImage } from '#/ui/CachedImage';
import { Card } from '#/ui/Card';
import { Icon } from '#/ui/Icon';
import { Loaded } from '#/ui/Loaded';
import { resolveStoredImageUrl } from '#/ui/media/stored-media';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';
import { ListRow, SectionHeader } from '../kit/dashboard-kit';
import { CreateIngredient } from './CreateIngredient';
import { affectedProductsQuery } from './ingredients';
import { LinkIngredient } from './LinkIngredient';

/** Long enough to read what was done. */
const CLOSES_AFTER_MS = 1200;

/** A name that shops typed: where it stands, and what to make of it. */
export function PendingName({ name, onClose }: { name: string; onClose: () => void }) {
  const { t } = useTranslation(['admin', 'common']);
  const query = useQuery(affectedProductsQuery(name));
  // Null while the name is unsettled. It also guards the empty state below: a refetch after
  // success may find no products, and the outcome must still be shown then.
  const [outcome, setOutcome] = useState<string | null>(null);
  useClosing(outcome !== null, onClose);
  return (
    <Loaded query={query}>
      {(products) =>
        products.length === 0 && !outcome ? (
          <EmptyState icon="flask-outline" title={t('common:error.pendingIngredientGone')} />
        ) : (
          <>
            <AffectedProducts name={name} products={products} />
            {outcome ? (
              <Outcome text={outcome} />
            ) : (
              <>
                <LinkIngredient name={name} onDone={setOutcome} />
                <CreateIngredient name={name} onDone={setOutcome} />
              </>
            )}
          </>
        )
      }
    </Loaded>
  );
}

/** Closes a while after the end, but no screen that was opened from here meanwhile. */
function useClosing(isDone: boolean, onClose: () => void) {
  // A screen pushed on top, such as a product opened from the list, takes the focus away. The
  // effect then clears its timer, and coming back starts the full 1200 ms again.
  const isFocused = useIsFocused();
  // Calls the latest `onClose` without being a dependency, so a parent that passes a new function
  // on each render doesn't restart the countdown.
  const close = useEffectEvent(onClose);
  useEffect(() => {
    if (!isDone || !isFocused) return;
    const timer = setTimeout(() => close(), CLOSES_AFTER_MS);
    // Also runs on unmount, so `onClose` isn't called after the user has already left.
    return () => clearTimeout(timer);
  }, [isDone, isFocused]);
}

/**
 * Follows the result of the query function, so the row type changes along with the procedure.
 * `NonNullable` is needed because query options declare `queryFn` as optional.
 */
type Affected = Awaited<
  ReturnType<NonNullable<ReturnType<typeof affectedProductsQuery>['queryFn']>>
>;

function AffectedProducts({ name, products }: { name: string; products: Affected }) {
  const { t } = useTranslation('admin', { keyPrefix: 'pendingIngredients' });
  // Every row carries the full total, so the first is enough; no rows give 0. With a total of 14
  // and 10 rows loaded, the last line of the card counts 4 more.
  const count = products[0]?.total_count ?? 0;
  return (
    <Card>
      <View>
        <Txt heading={2} size="xl" weight="bold">
          {name}
        </Txt>
        <Txt color="textSecondary">{t('productCount', { count })}</Txt>
      </View>
      <SectionHeader title={t('affectedProductsTitle')} />
      {products.map(({ product_id: id, product_name, page_name, cover_media_url }) => (
        <ListRow
          key={id}
          leading={<Cover url={cover_media_url} />}
          title={product_name ?? '—'}
          subtitle={page_name ?? undefined}
          accessibilityLabel={t('openProductLabel', { name: product_name })}
          onPress={() => router.push({ pathname: '/(app)/produit/[id]', params: { id } })}
        />
      ))}
      {count > products.length && (
        <Txt size="sm" color="textSecondary">
          {t('affectedMore', { count: count - products.length })}
        </Txt>
      )}
    </Card>
  );
}

function Cover({ url }: { url: string | null }) {
  const colors = useColors();
  // Without a usable address, a box of the same 40 by 40 keeps the titles of the rows aligned.
  const uri = resolveStoredImageUrl(url);
  if (uri) return <CachedImage source={{ uri }} style={styles.cover} />;
  return (
    <View style={[styles.cover, styles.noCover, { backgroundColor: colors.border }]}>
      <Icon name="image-outline" size={iconSize.md} color={colors.textSecondary} />
    </View>
  );
}

function Outcome({ text }: { text: string }) {
  const colors = useColors();
  return (
    <Card>
      <View role="status" aria-live="polite" style={styles.outcome}>
        <Icon name="checkmark-circle" size={iconSize.lg} color={colors.success} />
        <Txt weight="semibold" style={styles.fill}>
          {text}
        </Txt>
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  cover: { width: 40, height: 40, borderRadius: radius.sm },
  noCover: { alignItems: 'center', justifyContent: 'center' },
  outcome: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  fill: { flex: 1 },
});
