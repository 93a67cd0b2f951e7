import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { InlineMarkdownText } from '#/features/assistant/markdown/InlineMarkdownText';
import { SectionCard, SignedRow } from '#/features/scanner/result/SectionCard';
import { Tag } from '#/ui/Tag';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';
import { brandProductsFor } from '../report';
import type { SkinBrandOption, SkinBrandProduct } from '../report-readers';
import { MomentTitle } from './MomentTitle';

/** Brands whose products make up the routine. */
export function BrandsSection({ options }: { options: SkinBrandOption[] }) {
  const { t } = useTranslation('scanner');
  if (options.length === 0) return null;
  return (
    <SectionCard icon="pricetags-outline" title={t('skinAnalysis.sections.brands')}>
      <SignedRow icon="information-circle-outline" color="textSecondary">
        <Txt size="sm" color="textSecondary" style={styles.italic}>
          {t('skinAnalysis.brands.intro')}
        </Txt>
      </SignedRow>
      {options.map((option, index) => (
        <Option
          key={index}
          option={option}
          label={t('skinAnalysis.brands.option', { number: index + 1 })}
        />
      ))}
    </SectionCard>
  );
}

function Option({ option, label }: { option: SkinBrandOption; label: string }) {
  const colors = useColors();
  return (
    <View style={[styles.option, { borderColor: colors.border }]}>
      <View style={styles.heading}>
        <Tag small text={label} />
        <Txt selectable weight="bold" style={styles.shrink}>
          {option.brand}
        </Txt>
      </View>
      <InlineMarkdownText size="sm" text={option.why} />
      {(['MORNING', 'EVENING'] as const).map((moment) => {
        const products = brandProductsFor(option, moment);
        if (products.length === 0) return null;
        return (
          <View key={moment} style={styles.products}>
            <MomentTitle moment={moment} />
            {products.map((product, index) => (
              <Product key={index} product={product} optionBrand={option.brand} />
            ))}
          </View>
        );
      })}
    </View>
  );
}

function isSameBrand(one: string, other: string): boolean {
  const [a, b] = [one, other].map((name) => name.trim().toLocaleLowerCase('fr')) as [
    string,
    string,
  ];
  return a.startsWith(b) || b.startsWith(a);
}

function Product({ product, optionBrand }: { product: SkinBrandProduct; optionBrand: string }) {
  const colors = useColors();
  const { step, name, brand, benefit } = product;
  return (
    <View style={[styles.product, { borderLeftColor: colors.primaryTintBorder }]}>
      <Txt size="xs" weight="semibold" color="primary" style={styles.step}>
        {step}
      </Txt>
      <Txt selectable size="sm" weight="bold">
        {name}
        {!isSameBrand(brand, optionBrand) && (
          <Txt size="sm" color="textSecondary">
            {` · ${brand}`}
          </Txt>
        )}
      </Txt>
      <Txt size="xs" color="textSecondary">
        {benefit}
      </Txt>
    </View>
  );
}

const styles = StyleSheet.create({
  italic: { fontStyle: 'italic' },
  option: { gap: spacing.sm, padding: 12, borderWidth: 1, borderRadius: radius.md },
  heading: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  shrink: { flexShrink: 1 },
  products: { gap: spacing.sm },
  product: { paddingLeft: 10, borderLeftWidth: 3 },
  step: { textTransform: 'uppercase' },
});
