type Comparator = 'GTE' | 'LTE';

/** The filters in force. Null is no filter. */
export interface ProductFilters {
  country: string | null;
  city: string | null;
  brand: string | null;
  skinTypes: string[] | null;
  ageGroups: string[] | null;
  discount: { comparator: Comparator; threshold: number | null } | null;
}

export type FilterName = keyof ProductFilters;

/** What the panel of filters holds, ticked or not. */
export interface FilterForm {
  ticked: FilterName[];
  country: string | null;
  city: string;
  brand: string;
  skinTypes: string[];
  ageGroups: string[];
  comparator: Comparator;
  threshold: number | null;
  /** The typed threshold; empty while a preset is chosen. */
  typedThreshold: string;
}

export const NO_FILTERS: FilterForm = {
  ticked: [],
  country: null,
  city: '',
  brand: '',
  skinTypes: [],
  ageGroups: [],
  comparator: 'GTE',
  threshold: null,
  typedThreshold: '',
};

/** The filters that a form stands for; undefined while no box is ticked. */
export function filtersOf(form: FilterForm): ProductFilters | undefined {
  if (form.ticked.length === 0) return undefined;
  const when = <T>(name: FilterName, value: T) => (form.ticked.includes(name) ? value : null);
  const listed = (values: string[]) => (values.length > 0 ? values : null);
  return {
    country: when('country', form.country),
    city: when('city', form.city.trim() || null),
    brand: when('brand', form.brand.trim() || null),
    skinTypes: when('skinTypes', listed(form.skinTypes)),
    ageGroups: when('ageGroups', listed(form.ageGroups)),
    discount: when('discount', { comparator: form.comparator, threshold: form.threshold }),
  };
}

/** A typed percentage: three digits at most, and 100 for whatever is above. */
export function typeThreshold(text: string): Pick<FilterForm, 'threshold' | 'typedThreshold'> {
  const typedThreshold = text.replace(/\D/g, '').slice(0, 3);
  return {
    typedThreshold,
    threshold: typedThreshold === '' ? null : Math.min(Number(typedThreshold), 100),
  };
}
