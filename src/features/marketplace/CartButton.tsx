import { useQuery } from '@tanstack/react-query';
import { router, useIsFocused } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { ActiveActor } from '#/core/actor';
import { Icon } from '#/ui/Icon';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import {
  cardShadow,
  iconSize,
  minTouchTarget,
  radius,
  spacing,
  webContentMaxWidth,
} from '#/ui/tokens';
import { cartCountQuery } from './cart';

/** Floats over a shop's screens, with the number of its articles in the cart. */
export function CartButton({
  actor,
  shopId,
  bottom = spacing.md,
}: {
  actor: ActiveActor;
  shopId: string;
  /** Above the screen's safe edge. */
  bottom?: number;
}) {
  const colors = useColors();
  const insets = useSafeAreaInsets();
  const { width } = useWindowDimensions();
  const { t } = useTranslation('marketplace');
  const { data: count = 0 } = useQuery({
    ...cartCountQuery(actor, shopId),
    subscribed: useIsFocused(),
  });
  // Inside the content column of a wide window.
  const right = Math.max(0, (width - webContentMaxWidth) / 2) + spacing.md;
  return (
    <Tap
      aria-label={t('cart.title')}
      aria-valuetext={count > 0 ? String(count) : undefined}
      onPress={() => router.push('/(app)/(marketplace)/cart')}
      style={[
        styles.button,
        { right, bottom: insets.bottom + bottom, backgroundColor: colors.primary },
      ]}
    >
      <Icon name="cart" size={iconSize.lg} color={colors.primaryContrast} />
      {count > 0 && (
        <View
          style={[styles.badge, { backgroundColor: colors.danger, borderColor: colors.background }]}
        >
          <Txt size="xs" weight="bold" color="primaryContrast">
            {count > 99 ? '99+' : count}
          </Txt>
        </View>
      )}
    </Tap>
  );
}

const SIZE = minTouchTarget + spacing.md;

const styles = StyleSheet.create({
  button: {
    position: 'absolute',
    width: SIZE,
    height: SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.full,
    ...cardShadow,
  },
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
