import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap, unwrapJson } from '#/core/errors';

type Text = string | null;
type Texts = string[] | null;

export interface PersonalDataExport {
  exported_at: string;
  account: {
    phone: Text;
    email: Text;
    status: string;
    subscription_tier: string;
    birth_year: number | null;
    created_at: Text;
  } | null;
  profile: Record<'handle' | 'display_name' | 'bio' | 'city' | 'country' | 'gender', Text> | null;
  beauty_profile:
    | (Record<'skin_type' | 'undertone' | 'birthdate', Text> &
        Record<'concerns' | 'allergies' | 'favorite_products', Texts>)
    | null;
  product_authenticity_scans: { created_at: Text; detected_label: Text; decision: Text }[];
  skin_analyses: { created_at: Text; zone: Text; decision: Text }[];
}

/** When the person last made an export; null before the first. */
export const lastExportQuery = (accountId: string) =>
  queryOptions({
    queryKey: ['last-data-export', accountId],
    queryFn: async () => {
      const exports = supabase.from('data_export_requests').select('created_at');
      const rows = unwrap(await exports.order('created_at', { ascending: false }).limit(1));
      return rows[0]?.created_at ?? null;
    },
  });

export async function exportPersonalData(): Promise<PersonalDataExport> {
  return unwrapJson(await supabase.rpc('export_personal_data'));
}
