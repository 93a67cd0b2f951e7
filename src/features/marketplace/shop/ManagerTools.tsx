/*
 * Gives a shop's team its ways into managing the shop: an edit button with four shortcuts, a
 * set-up prompt for a shop without products, and a floating button for adding one. They hold no
 * state and write no data; each press only pushes a route that carries the Page's id. The prompt
 * and the floating button go through the same helper, so both start the new-product steps at the
 * same screen.
 */
import { type Href, router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { ContentRulesLink } from '#/ui/ContentRulesLink';
import { isVisibleOn } from '#/ui/contrast';
import { Icon, type IconName } from '#/ui/Icon';
import { EmptyState } from '#/ui/states';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';
import { FloatingButton } from '../FloatingButton';

const addProduct = (id: string) =>
  router.push({ pathname: '/(app)/page/[id]/products/new/info', params: { id } });

/** The ways of a shop's team from its shop. */
export function ManagerTools({ pageId, color }: { pageId: string; color: string }) {
  const colors = useColors();
  const { t } = useTranslation(['beauty', 'pages']);
  // Shared by the edit button and the four shortcuts, whose routes all take the Page's id under
  // the name `id`.
  const params = { id: pageId };
  // The accent colours a border, an icon and a label that lie directly on the background. A shop
  // colour that would not stand out there gives way to the theme's primary.
  const accent = isVisibleOn(color, colors.background) ? color : colors.primary;
  return (
    <>
      <Tap
        aria-label={t('shopHome.editPageButton')}
        onPress={() => router.push({ pathname: '/(app)/page/[id]/manage/edit-shop', params })}
        style={[styles.edit, { borderColor: accent }]}
      >
        <Icon name="create-outline" size={iconSize.md} color={accent} />
        <Txt weight="semibold" style={{ color: accent }}>
          {t('shopHome.editPageButton')}
        </Txt>
      </Tap>
      <View style={styles.shortcuts}>
        <Shortcut
          icon="pricetags-outline"
          label={t('pages:promotions.title')}
          href={{ pathname: '/(app)/page/[id]/manage/promotions', params }}
        />
        <Shortcut
          filled
          icon="file-tray-full-outline"
          label={t('pages:manage.reservationsRow')}
          href={{ pathname: '/(app)/page/[id]/reservations', params }}
        />
        <Shortcut
          icon="cube-outline"
          label={t('pages:manage.productsRow')}
          href={{ pathname: '/(app)/page/[id]/manage/products', params }}
        />
        <Shortcut
          icon="albums-outline"
          label={t('pages:manage.rangesRow')}
          href={{ pathname: '/(app)/page/[id]/manage/ranges', params }}
        />
      </View>
      <ContentRulesLink />
    </>
  );
}

/**
 * One tile of the shortcut grid. `filled` sets a tile apart from its neighbours by a solid
 * background instead of a tint; the reservations shortcut is the one that uses it.
 */
function Shortcut({
  icon,
  label,
  href,
  filled = false,
}: {
  icon: IconName;
  label: string;
  href: Href;
  filled?: boolean;
}) {
  const colors = useColors();
  // Used twice below, as the label's colour name and as the key of the icon's colour, so the two
  // cannot drift apart. It has to change together with the background chosen from `filled`.
  const text = filled ? 'primaryContrast' : 'primary';
  return (
    <Tap
      aria-label={label}
      onPress={() => router.push(href)}
      style={[styles.shortcut, { backgroundColor: filled ? colors.primary : colors.primaryTint }]}
    >
      <Icon name={icon} size={iconSize.lg} color={colors[text]} />
      <Txt size="sm" weight="semibold" color={text} center>
        {label}
      </Txt>
    </Tap>
  );
}

/** For a shop without products. */
export function SetUpShop({ pageId }: { pageId: string }) {
  // ShopHome leaves out the floating button until the shop has products, so before that this
  // button is the way to add the first one.
  const { t } = useTranslation('beauty');
  return (
    <EmptyState
      icon="storefront-outline"
      title={t('addProduct.emptyManagerTitle')}
      text={t('addProduct.emptyManagerSubtitle')}
    >
      <Button title={t('addProduct.emptyManagerButton')} onPress={() => addProduct(pageId)} />
      <ContentRulesLink />
    </EmptyState>
  );
}

export function AddProductButton({ pageId }: { pageId: string }) {
  const { t } = useTranslation('beauty');
  return (
    <FloatingButton
      icon="add"
      label={t('addProduct.emptyManagerButton')}
      bottom={spacing.lg}
      onPress={() => addProduct(pageId)}
    />
  );
}

/**
 * With a basis of 40%, two shortcuts take 80% of a row and a third would need 120%, so it wraps.
 * `flexGrow` then stretches each pair over the full width.
 */
const styles = StyleSheet.create({
  edit: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
    minHeight: 48,
    borderWidth: 1,
    borderRadius: radius.md,
  },
  // Two by two: four beside each other leave no room around their words on a phone.
  shortcuts: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  shortcut: {
    flexGrow: 1,
    flexBasis: '40%',
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
    minHeight: 48,
    paddingHorizontal: spacing.sm,
    borderRadius: radius.md,
  },
});
