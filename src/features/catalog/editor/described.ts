import type { Row } from '../../../core/database.gen.ts';
import { PRODUCT_CATEGORIES } from '../product-options.ts';

/** How products and ranges are described, as their forms hold it. */
export interface Described {
  name: string;
  brand: string;
  /** Codes; `AUTRE` stands for the free category. */
  categories: string[];
  customCategory: string;
  skinTypes: string[];
  ageGroups: string[];
  description: string;
}

export const NOTHING_DESCRIBED: Described = {
  name: '',
  brand: '',
  categories: [],
  customCategory: '',
  skinTypes: [],
  ageGroups: [],
  description: '',
};

const OTHER = 'AUTRE';

const isCode = (category: string) => (PRODUCT_CATEGORIES as readonly string[]).includes(category);

export const describedBy = (
  row: Pick<
    Row<'products'>,
    'name' | 'brand' | 'categories' | 'skin_types' | 'age_groups' | 'description'
  >,
): Described => ({
  name: row.name,
  brand: row.brand ?? '',
  categories: [...new Set(row.categories.map((value) => (isCode(value) ? value : OTHER)))],
  customCategory: row.categories.findLast((value) => !isCode(value)) ?? '',
  skinTypes: row.skin_types,
  ageGroups: row.age_groups,
  description: row.description ?? '',
});

/** The categories as they are stored: the free one by its own words. */
export const storedCategories = ({ categories, customCategory }: Described) =>
  categories.map((value) => (value === OTHER ? customCategory.trim() : value));
