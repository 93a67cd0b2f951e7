import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import type { IconName } from '#/ui/Icon';
import { Tag } from '#/ui/Tag';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';

/** What a profile tells of a person's skin and care. */
export function BeautyCard({ action, children }: { action?: ReactNode; children: ReactNode }) {
  const colors = useColors();
  const { t } = useTranslation('pages');
  return (
    <View style={[styles.card, { backgroundColor: colors.surface, borderColor: colors.border }]}>
      <View style={styles.head}>
        <Txt heading={2} weight="semibold" style={styles.title}>
          {t('beautyProfile.cardTitle')}
        </Txt>
        {action}
      </View>
      {children}
    </View>
  );
}

/** Nothing when there are no tags. */
export function BeautyTags({
  title,
  tags,
  icon,
  danger,
}: {
  title?: string;
  tags: readonly string[];
  icon?: IconName;
  danger?: boolean;
}) {
  if (tags.length === 0) return null;
  return (
    <View style={styles.section}>
      {title && (
        <Txt size="sm" color="textSecondary">
          {title}
        </Txt>
      )}
      <View style={styles.tags}>
        {tags.map((tag) => (
          <Tag key={tag} text={tag} icon={icon} tone={danger ? 'danger' : 'primary'} />
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.md, padding: spacing.md, borderWidth: 1, borderRadius: radius.lg },
  head: { flexDirection: 'row', alignItems: 'center' },
  title: { flex: 1 },
  section: { gap: spacing.sm },
  tags: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
});
