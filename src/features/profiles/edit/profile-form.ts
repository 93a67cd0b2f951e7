import { checked } from '#/core/checked';
import type { Row } from '#/core/database.gen';
import { bioSchema, citySchema, displayNameSchema } from '#/features/auth/profile-rules';

/** Every column of a profile but those that its form doesn't write: a new one is asked for all the way. */
export type ProfileColumns = Omit<
  Row<'profiles'>,
  'account_id' | 'handle' | 'is_verified' | 'created_at' | 'name_search'
>;

export const formOf = (profile: ProfileColumns) => ({
  name: profile.display_name,
  bio: profile.bio ?? '',
  city: profile.city ?? '',
  country: profile.country,
});

/** The form as it is stored; throws a `FormError` for the first rule that it breaks. */
export const columnsOf = (form: ReturnType<typeof formOf>): ProfileColumns => ({
  city: form.city.trim() ? checked(citySchema, form.city) : null,
  display_name: checked(displayNameSchema, form.name),
  bio: checked(bioSchema, form.bio) || null,
  country: form.country,
});
