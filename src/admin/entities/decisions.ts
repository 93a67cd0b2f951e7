import { supabase } from '#/core/client';
import type { Row } from '#/core/database.gen';
import { FormError, unwrap } from '#/core/errors';

type Decision = Row<'moderation_decisions'>;

export type ModerationTargetType = Row<'moderation_cases'>['target_type'];
export type ModerationDecisionAction = NonNullable<Decision['action']>;
export type WarningSeverity = NonNullable<Decision['severity']>;

export const SEVERITIES: readonly WarningSeverity[] = ['LOW', 'MEDIUM', 'HIGH'];
export const severityTone = { LOW: 'info', MEDIUM: 'warning', HIGH: 'danger' } as const;

export const RATIONALE_MAX = 2000;

/** What is kept of a typed number of days. */
export const typedDays = (text: string): string => text.replace(/\D/g, '').slice(0, 4);

/** The typed number of days, or `message` for who typed none. */
export function daysOf(text: string, message: string): number {
  const days = Number.parseInt(text, 10);
  if (!(days > 0)) throw new FormError(message);
  return days;
}

/** Carries out a decision about an account, a Page or a content; those concerned are told. */
export async function applyDecision(
  target: { type: ModerationTargetType; id: string },
  action: ModerationDecisionAction,
  {
    rationale = '',
    days,
    severity,
    ifOpen = false,
  }: {
    rationale?: string;
    days?: number;
    severity?: WarningSeverity;
    /** Only while nobody else has decided the case. */
    ifOpen?: boolean;
  } = {},
): Promise<void> {
  unwrap(
    await supabase.rpc('admin_apply_decision', {
      p_target_type: target.type,
      p_target_id: target.id,
      p_action: action,
      p_rationale: rationale.trim() || null,
      p_duration_days: days ?? null,
      p_severity: severity ?? null,
      p_if_open: ifOpen,
    }),
  );
}

export async function liftSanction(id: string): Promise<void> {
  unwrap(await supabase.rpc('lift_moderation_sanction', { p_sanction_id: id }));
}
