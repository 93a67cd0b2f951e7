import { useTranslation } from 'react-i18next';
import { PRODUCT_CATEGORIES } from './product-options';

const isCode = (value: string): value is (typeof PRODUCT_CATEGORIES)[number] =>
  (PRODUCT_CATEGORIES as readonly string[]).includes(value);

/** The words for what describes a product. A free category shows as its shop typed it. */
export function useProductLabels() {
  const { t } = useTranslation('beauty');
  return {
    category: (value: string): string =>
      isCode(value) ? t(`addProduct.categories.${value}`) : value,
    skinType: (value: string): string =>
      t(`addProduct.skinTypes.${value}` as 'addProduct.skinTypes.SECHE'),
    ageGroup: (value: string): string =>
      t(`addProduct.ageGroups.${value}` as 'addProduct.ageGroups.BEBE'),
  };
}
