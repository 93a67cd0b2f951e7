import { router, useNavigation } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet } from 'react-native';
import { useActiveActor } from '#/core/actor';
import { Button } from '#/ui/Button';
import { useColors } from '#/ui/theme';
import { isShopClosed, recordCtaClick } from '../post-cta';
import type { Post } from '../posts';

const ICONS = {
  MESSAGE: 'chatbubble-outline',
  VISIT_SHOP: 'storefront-outline',
  BUY_NOW: 'bag-handle-outline',
} as const;

/** The button under a Page's post: write to the Page, open its shop, or buy a product. */
export function PostCtaButton({ post, onMessage }: { post: Post; onMessage: () => void }) {
  const colors = useColors();
  const { t } = useTranslation('content');
  const actor = useActiveActor();
  const { cta_type: type, author_page_id: pageId, cta_product_id: productId } = post;
  // A recycled list reuses this element for another post.
  const [suspendedPage, setSuspendedPage] = useState<string | null>(null);
  const [checking, setChecking] = useState(false);
  const navigation = useNavigation();
  if (!type || !pageId) return null;
  const blocked = suspendedPage === pageId;

  const press = async () => {
    if (type !== 'MESSAGE') {
      setChecking(true);
      const suspended = await isShopClosed(pageId).catch(() => false);
      setChecking(false);
      setSuspendedPage(suspended ? pageId : null);
      if (suspended || !navigation.isFocused()) return;
    }
    if (actor) recordCtaClick(post, actor).catch(() => undefined);
    if (type === 'MESSAGE') {
      onMessage();
    } else if (type === 'VISIT_SHOP') {
      router.push({ pathname: '/(app)/(marketplace)/shop/[id]', params: { id: pageId } });
    } else if (productId) {
      router.push({ pathname: '/(app)/produit/[id]', params: { id: productId } });
    }
  };

  return (
    <Button
      title={t(blocked ? 'compose.cta.shopSuspended' : `compose.cta.${type}`)}
      icon={blocked ? 'lock-closed' : ICONS[type]}
      busy={checking}
      onPress={press}
      style={[styles.button, blocked && { backgroundColor: colors.textSecondary }]}
    />
  );
}

const styles = StyleSheet.create({ button: { minHeight: 44 } });
