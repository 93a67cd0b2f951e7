import { supabase } from '#/core/client';
import type { Database } from '#/core/database.gen';
import { unwrap } from '#/core/errors';

type Report = Database['public']['Tables']['reports']['Insert'];

export const REPORT_REASONS = [
  'SPAM',
  'DANGEROUS_PRODUCT',
  'HARASSMENT',
  'IMPERSONATION',
  'SCAM',
  'OTHER',
] as const satisfies Report['reason_code'][];

/** Tells moderation of something. It comes from the person, also while they act as a Page. */
export async function sendReport(
  accountId: string,
  target: { targetType: string; targetId: string },
  reason_code: Report['reason_code'],
): Promise<void> {
  unwrap(
    await supabase.from('reports').insert({
      reporter_account_id: accountId,
      // The database knows what can be reported.
      target_type: target.targetType as Report['target_type'],
      target_id: target.targetId,
      reason_code,
    }),
  );
}
