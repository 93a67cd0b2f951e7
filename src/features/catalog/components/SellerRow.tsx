import { router } from 'expo-router';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { pageRoute } from '#/core/author-route';
import { Avatar } from '#/ui/Avatar';
import { VerifiedBadge } from '#/ui/badges';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { minTouchTarget, spacing } from '#/ui/tokens';

/** The Page that sells something; a press opens it. */
export function SellerRow({
  pageId,
  page,
  trailing,
}: {
  pageId: string;
  page: { name: string; avatar_url: string | null; verification_status: string } | null;
  trailing?: ReactNode;
}) {
  const name = page?.name ?? '';
  return (
    <Tap aria-label={name || '?'} onPress={() => router.push(pageRoute(pageId))} style={styles.row}>
      <Avatar uri={page?.avatar_url} name={name} seed={pageId} size={28} />
      <Txt size="sm" weight="semibold" numberOfLines={1} style={styles.name}>
        {name}
      </Txt>
      {page?.verification_status === 'VERIFIED' && <VerifiedBadge />}
      <View style={styles.end}>{trailing}</View>
    </Tap>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, minHeight: minTouchTarget },
  name: { flexShrink: 1 },
  end: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs, marginLeft: 'auto' },
});
