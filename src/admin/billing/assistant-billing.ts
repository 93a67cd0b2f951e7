import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { queryClient } from '#/core/query';
import { questionPacksQuery } from '#/features/assistant/question-packs';
import type { ScanQuality } from '#/features/scanner/scan-kinds';
import { sendChange } from '../kit/send-change';

/** The plans that come with questions to the assistant. */
export const PAID_TIERS = [
  { scope: 'PROFILE', tier: 'PREMIUM' },
  { scope: 'PAGE', tier: 'PRO' },
  { scope: 'PAGE', tier: 'BUSINESS' },
  { scope: 'PAGE', tier: 'BRAND' },
] as const;
export type PaidTier = (typeof PAID_TIERS)[number];

/** How good the answers to a plan's own questions are; GO for plans that are not listed. */
export const assistantTierQualitiesQuery = queryOptions({
  queryKey: ['assistant-tier-qualities'],
  queryFn: async () =>
    unwrap(await supabase.from('assistant_tier_quality').select('scope, tier, quality')),
});

const { queryKey } = assistantTierQualitiesQuery;

const qualityRow = ({ scope, tier }: PaidTier) =>
  queryClient.getQueryData(queryKey)?.find((row) => row.scope === scope && row.tier === tier);

export async function setTierQuality(of: PaidTier, quality: ScanQuality): Promise<void> {
  const reply = await supabase.rpc('admin_set_assistant_tier_quality', {
    p_scope: of.scope,
    p_tier: of.tier,
    p_quality: quality,
    p_seen: { quality: qualityRow(of)?.quality ?? null },
  });
  // Somebody else may have changed it.
  if (reply.error) void queryClient.invalidateQueries({ queryKey });
  unwrap(reply);
  const before = qualityRow(of);
  queryClient.setQueryData(queryKey, (rows) => [
    ...(rows ?? []).filter((row) => row !== before),
    { ...of, quality },
  ]);
}

export interface QuestionPack {
  code: string;
  questions: number;
  quality: ScanQuality;
  price_amount: number;
  active: boolean;
}

/** Changes the pack with this code; without `seen` it is a new one, and the code still has to be free. */
export const saveQuestionPack = (
  { code, questions, quality, price_amount, active }: QuestionPack,
  seen?: QuestionPack,
) =>
  sendChange(
    supabase.rpc('admin_upsert_assistant_question_pack', {
      p_code: code,
      p_questions: questions,
      p_quality: quality,
      p_price_amount: price_amount,
      p_active: active,
      p_seen: { ...seen },
    }),
    questionPacksQuery().queryKey,
  );
