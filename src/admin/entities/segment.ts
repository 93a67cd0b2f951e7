/*
 * Reads and sets the commercial segment of an account or a Page. A change sends the new segment
 * together with the one seen on the screen, and hands sendChange the keys of what shows it: the
 * segment query of this entity and the admin searches.
 */
import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrapJson } from '#/core/errors';
import { sendChange } from '../kit/send-change';
import { type Entity, entityKey } from './entities';

/** What sales staff note of an account or a Page, which never learns of it. */
export type CommercialSegment = 'NONE' | 'CONFIRMED_BUYER' | 'HIGH_POTENTIAL' | 'PROSPECT';

export const COMMERCIAL_SEGMENTS: readonly CommercialSegment[] = [
  'NONE',
  'CONFIRMED_BUYER',
  'HIGH_POTENTIAL',
  'PROSPECT',
];
/**
 * NONE has no tone, so a caller must rule it out before looking a segment up here.
 */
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

/** `seen` is the one that stood on the screen. */
export const setSegment = (entity: Entity, segment: CommercialSegment, seen: CommercialSegment) =>
  sendChange(
    supabase.rpc('admin_set_commercial_segment', {
      p_target_type: entity.type,
      p_target_id: entity.id,
      p_segment: segment,
      p_seen: seen,
    }),
    segmentQuery(entity).queryKey,
    ['admin', 'search'],
  );
