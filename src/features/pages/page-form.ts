import { SUPPORTED_COUNTRIES, type SupportedCountry } from '#/features/auth/countries';
import type { Page, PageAddress } from './page';

/** What is typed about a Page, when it is created and later. */
export interface PageForm {
  name: string;
  description: string;
  phone: string;
  email: string;
  street: string;
  city: string;
  country: SupportedCountry | null;
  beautyTags: string[];
}

export const EMPTY_PAGE_FORM: PageForm = {
  name: '',
  description: '',
  phone: '',
  email: '',
  street: '',
  city: '',
  country: null,
  beautyTags: [],
};

type Stored = Partial<Pick<Page, 'name' | 'description' | 'phone' | 'email' | 'address'>> & {
  beauty_tags?: string[] | null;
};

export const formOf = ({ address, ...page }: Stored): PageForm => ({
  name: page.name ?? '',
  description: page.description ?? '',
  phone: page.phone ?? '',
  email: page.email ?? '',
  street: address?.street ?? '',
  city: address?.city ?? '',
  country: SUPPORTED_COUNTRIES.find(({ name }) => name === address?.country) ?? null,
  beautyTags: page.beauty_tags ?? [],
});

/** The form as the schemas take it. */
export const inputOf = (form: PageForm) => ({
  name: form.name,
  description: form.description.trim() || undefined,
  phone: form.phone.trim(),
  email: form.email.trim(),
  address: {
    street: form.street.trim(),
    city: form.city.trim(),
    country: form.country?.name ?? '',
  },
  beautyTags: form.beautyTags,
});

/** An address as Pages store it: null without any part. */
export function storedAddress({ street, city, country }: PageAddress = {}): PageAddress | null {
  if (!street && !city && !country) return null;
  return { street: street || null, city: city || null, country: country || null };
}
