import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Tag } from '#/ui/Tag';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { useProductLabels } from '../labels';

/** What is told about a product or range, under its name. */
export function Fact({ title, children }: { title: string; children: ReactNode }) {
  return (
    <View style={styles.fact}>
      <Txt heading={2} weight="semibold">
        {title}
      </Txt>
      {typeof children === 'string' ? <Txt>{children}</Txt> : children}
    </View>
  );
}

export function CategoryTags({ categories }: { categories: string[] }) {
  const labels = useProductLabels();
  if (categories.length === 0) return null;
  return (
    <View style={styles.tags}>
      {categories.map((category) => (
        <Tag key={category} text={labels.category(category)} />
      ))}
    </View>
  );
}

/** Whom a product or range is for. */
export function SuitedFacts({
  skinTypes,
  ageGroups,
}: {
  skinTypes: string[];
  ageGroups: string[];
}) {
  const { t } = useTranslation('beauty');
  const labels = useProductLabels();
  return (
    <>
      {skinTypes.length > 0 && (
        <Fact title={t('productDetail.skinTypesLabel')}>
          {skinTypes.map(labels.skinType).join(', ')}
        </Fact>
      )}
      {ageGroups.length > 0 && (
        <Fact title={t('productDetail.ageGroupsLabel')}>
          {ageGroups.map(labels.ageGroup).join(', ')}
        </Fact>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  fact: { gap: spacing.xs },
  tags: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
});
