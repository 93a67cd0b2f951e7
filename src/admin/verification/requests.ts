import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap, unwrapFunction, unwrapJson } from '#/core/errors';
import { isId } from '#/core/ids';
import { procedurePages } from '#/core/paging';
import { queryClient } from '#/core/query';
import type { SubscriptionTier } from '#/features/billing/plans/plan-catalog';
import type { IdentityDocumentType } from '#/features/verification/decision';
import type { IdentityVerificationRequest } from '#/features/verification/verification';
import type { PillTone } from '../kit/dashboard-kit';

export type VerificationStatus = IdentityVerificationRequest['status'];

export const STATUS_TONES: Record<VerificationStatus, PillTone> = {
  PENDING: 'warning',
  AUTHORIZED: 'info',
  IN_PROGRESS: 'info',
  REVIEW: 'warning',
  APPROVED: 'success',
  REJECTED: 'danger',
  REVOKED: 'danger',
};

const KEY = ['admin', 'verification'];

// The queue ------------------------------------------------------------------------------------------------

export type StatusGroup = 'PENDING' | 'UNDERWAY' | 'VERIFIED' | 'REJECTED';

export const requestsQuery = (group: StatusGroup, search: string) =>
  procedurePages({
    queryKey: [...KEY, 'list', group, search],
    size: 10,
    read: async (page) =>
      unwrap(
        await supabase.rpc('admin_search_identity_verification_requests', {
          p_status_group: group,
          p_query: search || null,
          ...page,
        }),
      ),
  });

export const summaryQuery = (group: StatusGroup) =>
  queryOptions({
    queryKey: [...KEY, 'summary', group],
    queryFn: async () =>
      unwrap(
        await supabase.rpc('admin_verification_queue_summary', { p_status_group: group }).single(),
      ),
  });

// One request ----------------------------------------------------------------------------------------------

export interface IdentityVerificationReview {
  kind: 'PAGE' | 'ACCOUNT';
  request: {
    status: VerificationStatus;
    level: number;
    declaredPhone: string | null;
    submittedAt: string;
    reviewedAt: string | null;
    rejectionReason: string | null;
    revokedAt: string | null;
    revocationReason: string | null;
    /** As the outside service sent it. */
    providerDecision: object | null;
  };
  subject: {
    id: string;
    name: string | null;
    handle: string | null;
    avatarUrl: string | null;
    description: string | null;
    category: 'BOUTIQUE' | 'MARQUE' | 'INFLUENCEUR' | 'PROFESSIONNEL' | 'MEDIA' | null;
    city: string | null;
    country: string | null;
    subscriptionTier: SubscriptionTier;
    verificationStatus: string;
    accountStatus: string | null;
    createdAt: string;
    followersCount: number;
    postsCount: number;
    productsCount: number | null;
  };
  owner: {
    accountId: string;
    displayName: string | null;
    handle: string | null;
    avatarUrl: string | null;
    phone: string | null;
    declaredPhoneAtSignup: string | null;
  };
  /** The latest request first. */
  history: { level: number; status: VerificationStatus }[];
  requiredLevel: number;
}

/** All that a request is judged by; null if there is none. Each look is written down. */
export const reviewQuery = (id: string) =>
  queryOptions({
    queryKey: [...KEY, 'request', id],
    queryFn: async () =>
      isId(id)
        ? unwrapJson<IdentityVerificationReview | null>(
            await supabase.rpc('admin_get_identity_verification_request', { p_request_id: id }),
          )
        : null,
    // Somebody's papers don't stay in memory once the screen is left.
    gcTime: 0,
  });

/** Also after a refusal, which often means that a colleague was faster. */
async function thenReload(decision: PromiseLike<Parameters<typeof unwrap>[0]>): Promise<void> {
  try {
    unwrap(await decision);
  } finally {
    await queryClient.invalidateQueries({ queryKey: KEY });
  }
}

export const authorizeRequest = (id: string) =>
  thenReload(supabase.rpc('admin_authorize_identity_verification', { p_request_id: id }));

export const decideRequest = (id: string, decision: 'APPROVED' | 'REJECTED', reason: string) =>
  thenReload(
    supabase.rpc('admin_review_identity_verification', {
      p_request_id: id,
      p_decision: decision,
      p_reason: reason || null,
    }),
  );

export const revokeVerification = (id: string, reason: string) =>
  thenReload(
    supabase.rpc('admin_revoke_identity_verification', { p_request_id: id, p_reason: reason }),
  );

// Its photos, each time under new addresses that hold for five minutes --------------------------------------

export type ArchivedDocuments = Partial<Record<IdentityDocumentType, string>>;

export async function openDocuments(requestId: string): Promise<ArchivedDocuments> {
  const { documents = [] } = await unwrapFunction(
    await supabase.functions.invoke<{
      documents?: { docType: IdentityDocumentType; url: string }[];
    }>('identity-verification-documents', { body: { requestId } }),
  );
  return Object.fromEntries(documents.map(({ docType, url }) => [docType, url]));
}

export interface Evidence {
  id: string;
  url: string;
  slotNumber: number;
}

export async function openEvidence(requestId: string): Promise<Evidence[]> {
  const { evidence } = await unwrapFunction(
    await supabase.functions.invoke<{ evidence: Evidence[] }>(
      'identity-verification-evidence-read',
      { body: { requestId } },
    ),
  );
  return evidence;
}
