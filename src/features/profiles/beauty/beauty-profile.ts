import { queryOptions } from '@tanstack/react-query';
import type { SharedChange } from '#/core/changes-since';
import { supabase } from '#/core/client';
import type { Row } from '#/core/database.gen';
import { unwrap, unwrapJson } from '#/core/errors';
import { queryClient } from '#/core/query';

type Columns = Row<'beauty_profiles'>;

export const SKIN_TYPES = ['DRY', 'OILY', 'COMBINATION', 'NORMAL', 'SENSITIVE'] as const;
export const UNDERTONES = ['COOL', 'WARM', 'NEUTRAL'] as const;

/** The parts of a beauty profile that are shown to others or not, each by itself. */
export type BeautyField =
  | 'skin_type'
  | 'undertone'
  | 'concerns'
  | 'favorite_products'
  | 'allergies'
  | 'birthdate'
  | 'birthdate_year';

type BeautyVisibility = Partial<Record<BeautyField, boolean>>;

export type BeautyProfile = Omit<Columns, 'account_id' | 'field_visibility'> & {
  field_visibility: BeautyVisibility;
};

export const NEW_BEAUTY_PROFILE: BeautyProfile = {
  skin_type: null,
  undertone: null,
  concerns: [],
  favorite_products: [],
  allergies: [],
  birthdate: null,
  field_visibility: { birthdate: true },
};

/** Whether others see a part: only the day of birth shows without being asked for. */
export const isShown = (visibility: BeautyVisibility, field: BeautyField) =>
  visibility[field] ?? field === 'birthdate';

/** One's own; null until something was saved. */
export const beautyProfileQuery = (accountId: string) =>
  queryOptions({
    queryKey: ['beauty-profile', accountId],
    queryFn: async () => {
      const row = unwrap(
        await supabase
          .from('beauty_profiles')
          .select(
            'skin_type, undertone, concerns, favorite_products, allergies, birthdate, field_visibility',
          )
          .eq('account_id', accountId)
          .maybeSingle(),
      );
      return row && { ...row, field_visibility: row.field_visibility as BeautyVisibility };
    },
  });

export async function saveBeautyProfile(
  accountId: string,
  { change, known }: SharedChange<BeautyProfile>,
) {
  unwrap(await supabase.rpc('update_beauty_profile', { p_change: change, p_known: known }));
  await queryClient.invalidateQueries({ queryKey: ['beauty-profile', accountId] });
}

type PublicBeautyProfile = Omit<BeautyProfile, 'birthdate' | 'field_visibility'> & {
  birthdate_day: number | null;
  birthdate_month: number | null;
  birthdate_year: number | null;
};

/** What a person shows to others; null when that is nothing. */
export const publicBeautyProfileQuery = (accountId: string) =>
  queryOptions({
    queryKey: ['beauty-profile', accountId, 'public'],
    queryFn: async () =>
      unwrapJson<PublicBeautyProfile | null>(
        await supabase.rpc('get_public_beauty_profile', { p_account_id: accountId }),
      ),
  });
