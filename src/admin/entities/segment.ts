import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap, unwrapJson } from '#/core/errors';
import { queryClient } from '#/core/query';
import { type Entity, entityKey } from './entities';

/** What sales staff note of an account or a Page, which never learns of it. */
export type CommercialSegment = 'NONE' | 'CONFIRMED_BUYER' | 'HIGH_POTENTIAL' | 'PROSPECT';

export const COMMERCIAL_SEGMENTS: readonly CommercialSegment[] = [
  'NONE',
  'CONFIRMED_BUYER',
  'HIGH_POTENTIAL',
  'PROSPECT',
];
export const segmentTone = {
  CONFIRMED_BUYER: 'info',
  HIGH_POTENTIAL: 'warning',
  PROSPECT: 'neutral',
} as const;

export const segmentQuery = (entity: Entity) =>
  queryOptions({
    queryKey: [...entityKey(entity), 'segment'],
    queryFn: async () =>
      unwrapJson<{ segment: CommercialSegment }>(
        await supabase.rpc('admin_get_commercial_segment', {
          p_target_type: entity.type,
          p_target_id: entity.id,
        }),
      ).segment,
  });

export async function setSegment(entity: Entity, segment: CommercialSegment): Promise<void> {
  unwrap(
    await supabase.rpc('admin_set_commercial_segment', {
      p_target_type: entity.type,
      p_target_id: entity.id,
      p_segment: segment,
    }),
  );
  queryClient.setQueryData(segmentQuery(entity).queryKey, segment);
}
