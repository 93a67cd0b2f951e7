/*
 * Shows one brand in the directory as a pressable row, with its domains, how often it was used,
 * where the entry came from and when it was last used.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { RelativeTime } from '#/ui/RelativeTime';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { Card, listRowCardStyle, Pill } from '../kit/dashboard-kit';
import { type BrandSite, domainsOf } from './brands';

export function BrandSiteCard({ site, onPress }: { site: BrandSite; onPress: () => void }) {
  const { t } = useTranslation('admin', { keyPrefix: 'brandDirectory' });
  const { brand_label: brand, source, use_count: count, last_used_at } = site;
  // Built once for two places: the visible line, which is cut after two lines, and the
  // accessibility hint, which gets the whole text.
  const domains = domainsOf(site).join(' · ');
  // Zero has its own wording. Otherwise `count` is passed under that name because i18next picks
  // the plural form by it.
  const uses = count > 0 ? t('useCount', { count }) : t('neverUsed');
  // The accessibility label names the brand alone, so the hint adds the domains and the uses. The
  // time is left out when there was no last use.
  return (
    <Card
      accessibilityLabel={t('openLabel', { brand })}
      accessibilityHint={`${domains}, ${uses}`}
      onPress={onPress}
      style={[listRowCardStyle, styles.card]}
    >
      <View style={styles.words}>
        <Txt weight="semibold" numberOfLines={1}>
          {brand}
        </Txt>
        <Txt size="sm" color="textSecondary" numberOfLines={2}>
          {domains}
        </Txt>
        <Txt size="xs" color="textSecondary">
          {uses}
        </Txt>
      </View>
      <View style={styles.end}>
        <Pill label={t(`source.${source}`)} tone={source === 'ADMIN' ? 'primary' : 'neutral'} />
        {last_used_at && <RelativeTime iso={last_used_at} />}
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { flexDirection: 'row', gap: spacing.sm, marginBottom: spacing.sm },
  words: { flex: 1, gap: 2 },
  end: { alignItems: 'flex-end', gap: spacing.xs },
});
