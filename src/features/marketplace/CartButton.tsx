import { useQuery } from '@tanstack/react-query';
import { router, useIsFocused } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import type { ActiveActor } from '#/core/actor';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { radius } from '#/ui/tokens';
import { cartCountQuery } from './cart';
import { FloatingButton } from './FloatingButton';

/** Opens the cart, and tells how many articles of this shop it holds. */
export function CartButton({
  actor,
  shopId,
  bottom,
}: {
  actor: ActiveActor;
  shopId: string;
  bottom?: number;
}) {
  const colors = useColors();
  const { t } = useTranslation('marketplace');
  const { data: count = 0 } = useQuery({
    ...cartCountQuery(actor, shopId),
    subscribed: useIsFocused(),
  });
  return (
    <FloatingButton
      icon="cart"
      label={t('cart.title')}
      accessibilityValue={count > 0 ? { text: String(count) } : undefined}
      bottom={bottom}
      onPress={() => router.push('/(app)/(marketplace)/cart')}
    >
      {count > 0 && (
        <View
          style={[styles.badge, { backgroundColor: colors.danger, borderColor: colors.background }]}
        >
          <Txt size="xs" weight="bold" color="primaryContrast">
            {count > 99 ? '99+' : count}
          </Txt>
        </View>
      )}
    </FloatingButton>
  );
}

const styles = StyleSheet.create({
  badge: {
    position: 'absolute',
    top: -4,
    right: -4,
    minWidth: 24,
    height: 24,
    paddingHorizontal: 5,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    borderRadius: radius.full,
  },
});
