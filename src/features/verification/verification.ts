import { queryOptions } from '@tanstack/react-query';
import { type ActiveActor, actorKey, actorPageId, idColumns } from '#/core/actor';
import { supabase } from '#/core/client';
import { unwrap, unwrapFunction } from '#/core/errors';
import { queryClient } from '#/core/query';
import i18n from '#/i18n';
import { languageOf } from '#/i18n/languages';
import { openIdentityCheck } from '#/platform/identity-check';
import { PROFILE_REQUIRED_VERIFICATION_LEVEL, requiredVerificationLevel } from './levels';

async function fetchRequests(actor: ActiveActor) {
  return unwrap(
    await supabase
      .from('identity_verification_requests')
      .select('id, level, status, rejection_reason, revocation_reason')
      .match(idColumns(actor))
      .order('submitted_at', { ascending: false })
      .limit(50),
  );
}

export type IdentityVerificationRequest = Awaited<ReturnType<typeof fetchRequests>>[number];

export const isOpenStatus = (status: IdentityVerificationRequest['status']) =>
  status !== 'APPROVED' && status !== 'REJECTED' && status !== 'REVOKED';

/** Whether a request is still under way. Only one can be, whatever its level. */
export const isOpen = ({ status }: IdentityVerificationRequest) => isOpenStatus(status);

async function fetchStanding(actor: ActiveActor) {
  if (actor.kind === 'ACCOUNT') {
    const { subscription_tier } = unwrap(
      await supabase
        .from('accounts')
        .select('subscription_tier')
        .eq('id', actor.accountId)
        .single(),
    );
    return { subscription_tier, requiredLevel: PROFILE_REQUIRED_VERIFICATION_LEVEL };
  }
  const { category, ...page } = unwrap(
    await supabase
      .from('pages')
      .select('category, verification_status, subscription_tier')
      .eq('id', actor.pageId)
      .single(),
  );
  return { ...page, requiredLevel: requiredVerificationLevel(category) };
}

/** What was asked to be verified of the acting identity, the latest first, and what earns its badge. */
export const verificationQuery = (actor: ActiveActor) =>
  queryOptions({
    queryKey: ['verification', actorKey(actor)],
    queryFn: async () => {
      const [requests, standing] = await Promise.all([fetchRequests(actor), fetchStanding(actor)]);
      const hasBadge =
        'verification_status' in standing
          ? standing.verification_status === 'VERIFIED'
          : requests.some(
              ({ status, level }) => status === 'APPROVED' && level === standing.requiredLevel,
            );
      return { ...standing, requests, hasBadge };
    },
  });

const reload = (actor: ActiveActor) => queryClient.invalidateQueries(verificationQuery(actor));

export async function requestVerification(actor: ActiveActor, level: number) {
  unwrap(
    await supabase.rpc('request_identity_verification', {
      p_actor_page_id: actorPageId(actor),
      p_level: level,
    }),
  );
  await reload(actor);
}

export async function confirmDeclaredPhone(actor: ActiveActor) {
  unwrap(
    await supabase.rpc('confirm_declared_phone_verification', {
      p_actor_page_id: actorPageId(actor),
    }),
  );
  await reload(actor);
}

/** The number that the person once gave, confirmed or not. */
export const declaredPhoneQuery = (accountId: string) =>
  queryOptions({
    queryKey: ['declared-phone', accountId],
    queryFn: async () =>
      unwrap(await supabase.from('accounts').select('declared_phone').eq('id', accountId).single())
        .declared_phone,
  });

interface CheckStart {
  verificationUrl?: string | null;
  clientToken?: string | null;
}

/**
 * Has the outside service check the person's papers. Settles once they have left its screens, which take the
 * place of the app: they don't open if the person has gone on to something else.
 */
export async function runIdentityCheck(
  actor: ActiveActor,
  requestId: string,
  phone: string,
  isAwaited: () => boolean,
) {
  const body = { requestId, declaredPhone: phone };
  const check = await unwrapFunction(
    await supabase.functions.invoke<CheckStart>('identity-verification-start', { body }),
  );
  try {
    if (check.clientToken && isAwaited()) {
      const language = languageOf(i18n.language);
      const page = check.verificationUrl ?? null;
      const done = await openIdentityCheck(check.clientToken, page, language);
      if (done) await awaitDecision(done);
    }
  } finally {
    // It may have come further than the phone knows.
    await reload(actor);
  }
}

/** Notes that somebody went through a check, so that nobody is asked to begin again while its result is on its way. */
export async function awaitDecision(checkId: string): Promise<void> {
  // Without the note the result comes all the same.
  await supabase.rpc('await_identity_decision', { p_session_id: checkId });
  await queryClient.invalidateQueries({ queryKey: ['verification'] });
}

/** How many photos a request holds already. */
export const evidenceCountQuery = (requestId: string) =>
  queryOptions({
    queryKey: ['verification-evidence', requestId],
    queryFn: async () => {
      const slots = unwrap(
        await supabase.rpc('list_identity_verification_evidence_progress', {
          p_request_id: requestId,
        }),
      );
      return slots.length;
    },
  });

export async function addEvidence(requestId: string, base64: string) {
  const body = { requestId, base64 };
  try {
    await unwrapFunction(
      await supabase.functions.invoke('identity-verification-evidence', { body }),
    );
  } finally {
    // A photo may have arrived although its reply did not.
    await queryClient.invalidateQueries(evidenceCountQuery(requestId));
  }
}

export async function submitEvidence(actor: ActiveActor & { kind: 'PAGE' }) {
  unwrap(
    await supabase.rpc('submit_identity_verification_evidence', { p_actor_page_id: actor.pageId }),
  );
  await reload(actor);
}
