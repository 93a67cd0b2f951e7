import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { queryClient } from '#/core/query';
import type { ScanQuality } from '#/features/scanner/requests';

/** Every pack, those no longer for sale too. */
export const questionPacksQuery = () =>
  queryOptions({
    queryKey: ['question-packs'],
    queryFn: async () =>
      unwrap(
        await supabase
          .from('assistant_question_packs')
          .select('code, questions, quality, price_amount, price_currency, active')
          .order('sort_order')
          .order('price_amount'),
      ),
  });

// For staff.

/** How good the answers to a plan's own questions are; GO for plans that are not listed. */
const tierQualitiesQuery = () =>
  queryOptions({
    queryKey: ['assistant-tier-qualities'],
    queryFn: async () =>
      unwrap(await supabase.from('assistant_tier_quality').select('scope, tier, quality')),
  });

export async function setTierQuality(
  scope: 'PROFILE' | 'PAGE',
  tier: string,
  quality: ScanQuality,
): Promise<void> {
  const change = { p_scope: scope, p_tier: tier, p_quality: quality };
  unwrap(await supabase.rpc('admin_set_assistant_tier_quality', change));
  await queryClient.invalidateQueries({ queryKey: tierQualitiesQuery().queryKey });
}

/** Changes the pack with this code, or adds it. */
export async function saveQuestionPack(pack: {
  code: string;
  questions: number;
  quality: ScanQuality;
  price_amount: number;
  active: boolean;
}): Promise<void> {
  unwrap(
    await supabase.rpc('admin_upsert_assistant_question_pack', {
      p_code: pack.code,
      p_questions: pack.questions,
      p_quality: pack.quality,
      p_price_amount: pack.price_amount,
      p_active: pack.active,
    }),
  );
  await queryClient.invalidateQueries({ queryKey: questionPacksQuery().queryKey });
}
