import type { z } from 'zod';
import type { Database } from '#/core/database.gen';
import { SUPPORTED_COUNTRIES, type SupportedCountry } from '#/features/auth/countries';
import type { EditedPage, PageAddress } from './page';
import type { updatePageSchema } from './page-schema';

type Column = keyof Database['public']['Tables']['pages']['Row'];

/** Every column of a Page but those that its form doesn't write: a new one is asked for all the way. */
export type TypedColumn = Exclude<
  Column,
  | 'id'
  | 'owner_account_id'
  | 'handle'
  | 'category'
  | 'avatar_url'
  | 'cover_url'
  | 'verification_status'
  | 'subscription_tier'
  | 'name_normalized'
  | 'created_at'
  | 'deleted_at'
>;
type TypedColumns = Pick<EditedPage, TypedColumn>;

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

export const formOf = ({ address, ...page }: TypedColumns): PageForm => ({
  name: page.name,
  description: page.description ?? '',
  phone: page.phone ?? '',
  email: page.email ?? '',
  street: address?.street ?? '',
  city: address?.city ?? '',
  country: SUPPORTED_COUNTRIES.find(({ name }) => name === address?.country) ?? null,
  beautyTags: page.beauty_tags ?? [],
});

type Checked = z.output<typeof updatePageSchema>;

/** The form as the schemas take it. */
export const inputOf = (form: PageForm): Record<keyof Checked, unknown> => ({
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

/** All of its parts, since colleagues may change one each. */
const addressOf = ({ street, city, country }: PageAddress = {}): PageAddress => ({
  street: street || null,
  city: city || null,
  country: country || null,
});

/** The checked form as it is stored. */
export const columnsOf = (page: Checked): TypedColumns => ({
  name: page.name,
  description: page.description ?? null,
  phone: page.phone ?? null,
  email: page.email ?? null,
  address: addressOf(page.address),
  beauty_tags: page.beautyTags ?? [],
});
