import { useQuery } from '@tanstack/react-query';
import { router, useIsFocused, useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import type { ActiveActor } from '#/core/actor';
import { FormError } from '#/core/errors';
import { ForActor } from '#/core/ForActor';
import { Avatar } from '#/ui/Avatar';
import { Button } from '#/ui/Button';
import { CheckRow } from '#/ui/CheckRow';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Icon } from '#/ui/Icon';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, radius, spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { buyerOf } from '../buyer';
import { type CartLine, cartQuery, changeQuantity, MAX_QUANTITY } from '../cart';
import { bySeller, type CartSection } from './by-seller';
import { CartRow } from './CartRow';

/** What the acting identity, or the Page named in the address, has put aside, shop by shop. */
export function CartScreen() {
  const { t } = useTranslation('marketplace');
  const { pageId } = useLocalSearchParams<{ pageId?: string }>();
  const goBack = () =>
    goBackOr(
      pageId
        ? { pathname: '/(app)/page/[id]/manage', params: { id: pageId } }
        : '/(app)/(me)/profile',
    );
  return (
    <Screen title={t('cart.title')} onBack={goBack}>
      <ForActor key={pageId}>{(actor) => <Cart buyer={buyerOf(actor, pageId)} />}</ForActor>
    </Screen>
  );
}

function Cart({ buyer }: { buyer: ActiveActor }) {
  const { t } = useTranslation(['marketplace', 'common']);
  const query = useQuery({ ...cartQuery(buyer), subscribed: useIsFocused() });
  const [writingId, setWritingId] = useState<string | null>(null);
  const [keptPrivateFrom, setKeptPrivateFrom] = useState<string[]>([]);
  const change = useAction(async (line: CartLine, quantity: number) => {
    if (quantity > MAX_QUANTITY) throw new FormError(t('common:error.quantityInvalid'));
    setWritingId(line.id);
    await changeQuantity(buyer, line.id, quantity).finally(() => setWritingId(null));
  });
  return (
    <>
      <ErrorTooltip message={change.error} />
      <Loaded query={query}>
        {(lines) => {
          const sections = bySeller(lines);
          return sections.length === 0 ? (
            <EmptyState icon="cart-outline" title={t('cart.empty')} />
          ) : (
            sections.map((section) => (
              <Section
                key={section.shop.id}
                section={section}
                writingId={writingId}
                onChange={change.run}
                sharesPhone={!keptPrivateFrom.includes(section.shop.id)}
                onSharesPhone={(shares) =>
                  setKeptPrivateFrom((ids) =>
                    shares ? ids.filter((id) => id !== section.shop.id) : [...ids, section.shop.id],
                  )
                }
                onOrder={(sharePhone) =>
                  router.push({
                    pathname: '/(app)/(marketplace)/checkout/[pageId]',
                    params: {
                      pageId: section.shop.id,
                      sharePhone: sharePhone ? '1' : '0',
                      ...(buyer.kind === 'PAGE' && { buyerPageId: buyer.pageId }),
                    },
                  })
                }
              />
            ))
          );
        }}
      </Loaded>
    </>
  );
}

function Section({
  section: { shop, lines },
  writingId,
  onChange,
  sharesPhone,
  onSharesPhone,
  onOrder,
}: {
  section: CartSection;
  writingId: string | null;
  onChange: (line: CartLine, quantity: number) => void;
  sharesPhone: boolean;
  onSharesPhone: (shares: boolean) => void;
  onOrder: (sharePhone: boolean) => void;
}) {
  const colors = useColors();
  const { t } = useTranslation('marketplace');
  return (
    <View style={[styles.section, { backgroundColor: colors.surface, borderColor: colors.border }]}>
      <Tap
        aria-label={shop.name}
        onPress={() =>
          router.push({ pathname: '/(app)/(marketplace)/shop/[id]', params: { id: shop.id } })
        }
        style={styles.shop}
      >
        <Avatar uri={shop.avatar_url} name={shop.name} seed={shop.id} size={32} />
        <Txt heading={2} weight="semibold" numberOfLines={1} style={styles.fill}>
          {shop.name}
        </Txt>
        <Icon name="chevron-forward" size={iconSize.sm} color={colors.textSecondary} />
      </Tap>
      {lines.map((line) => (
        <CartRow
          key={line.id}
          line={line}
          busy={line.id === writingId}
          onChange={(quantity) => onChange(line, quantity)}
        />
      ))}
      <CheckRow label={t('cart.sharePhoneLabel')} checked={sharesPhone} onChange={onSharesPhone} />
      <Button
        title={t('cart.checkoutButton')}
        aria-label={t('cart.checkoutButtonLabel', { shop: shop.name })}
        onPress={() => onOrder(sharesPhone)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: spacing.sm, padding: spacing.md, borderWidth: 1, borderRadius: radius.lg },
  shop: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, minHeight: minTouchTarget },
  fill: { flex: 1 },
});
