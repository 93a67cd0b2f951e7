import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import type { ScanAction } from '../requests';

/** While the backend's own limit is not known. */
export const USUAL_MAX_PHOTOS = 6;

export const maxPhotosQuery = (action: ScanAction) =>
  queryOptions({
    queryKey: ['scan-max-photos', action],
    queryFn: async () =>
      unwrap(
        action === 'SKIN_ANALYSIS'
          ? await supabase.rpc('get_scanner_skin_max_photos')
          : await supabase.rpc('get_scanner_authenticity_max_photos'),
      ) || USUAL_MAX_PHOTOS,
  });
