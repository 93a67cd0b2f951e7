import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap, unwrapFunction } from '#/core/errors';
import type { SkinLookupReply, SkinLookupRequest } from '#/features/scanner/requests';

/** Has photos of skin analysed, and returns the id of the analysis. */
export async function lookUpSkin(body: SkinLookupRequest): Promise<string> {
  const reply = await unwrapFunction<Partial<SkinLookupReply>>(
    await supabase.functions.invoke('skin-lookup', { body }),
  );
  if (!reply?.ok || !reply.analysisId) throw new Error('ERR-SCANNER: no data');
  return reply.analysisId;
}

async function fetchAnalysis(id: string) {
  const analysis = unwrap(
    await supabase
      .from('skin_analyses')
      .select(
        'id, zone, storage_path, decision, confidence, template_code, report, created_at, skin_analysis_media(storage_path, position)',
      )
      .eq('id', id)
      .order('position', { referencedTable: 'skin_analysis_media' })
      .maybeSingle(),
  );
  if (!analysis) return null;
  const { skin_analysis_media: media, ...row } = analysis;
  const photos = media.map(({ storage_path }) => storage_path);
  return { ...row, photos: photos.length > 0 ? photos : [row.storage_path] };
}

/** One's own analysis with the paths of its photos; null for none of this id. */
export const skinAnalysisQuery = (id: string) =>
  queryOptions({ queryKey: ['skin-analysis', id], queryFn: () => fetchAnalysis(id) });
