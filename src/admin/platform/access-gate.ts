/*
 * Reads and changes three kinds of access rules through database procedures: what an action
 * requires, blocked email domains and reserved name terms. Each kind has its own query key below
 * `access-gate`, so a change refreshes its own kind and leaves the others alone. The changes see
 * to that refresh themselves, except for switching a term on or off, where the caller updates what
 * it shows.
 */
import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { procedurePages } from '#/core/paging';
import { queryClient } from '#/core/query';
import { sendChange } from '../kit/send-change';

// The rules by which staff restrict who gets in, and who may do what.

export type AccessGateRequirement = Awaited<ReturnType<typeof listAccessGateRequirements>>[number];
/**
 * Derived from the reader, so the type follows what the procedure is declared to return.
 */
export type BlockedEmailDomain = Awaited<ReturnType<typeof listBlockedEmailDomains>>[number];
export type ReservedNameTerm = Awaited<ReturnType<typeof listReservedNameTerms>>[number];

const listAccessGateRequirements = async () =>
  unwrap(await supabase.rpc('get_access_gate_requirements'));

export const requirementsQuery = queryOptions({
  queryKey: ['admin', 'access-gate', 'requirements'],
  queryFn: listAccessGateRequirements,
});

type Flags = Pick<AccessGateRequirement, 'requires_email_verified' | 'requires_phone_verified'>;

/** Both flags are sent, so the one that stays must not undo what a colleague did: `seen` stood on the screen. */
export const setAccessGateRequirement = (seen: AccessGateRequirement, changes: Partial<Flags>) => {
  const { action_key, requires_email_verified, requires_phone_verified } = seen;
  const flags: Flags = { requires_email_verified, requires_phone_verified };
  // The change wins over what was seen: email on and phone off, with a change of phone to on,
  // gives both on. `p_seen` still carries on and off, so the database gets the wanted pair and the
  // pair it was based on.
  const wanted = { ...flags, ...changes };
  return sendChange(
    supabase.rpc('admin_set_access_gate_requirement', {
      p_action_key: action_key,
      p_requires_email_verified: wanted.requires_email_verified,
      p_requires_phone_verified: wanted.requires_phone_verified,
      p_seen: flags,
    }),
    requirementsQuery.queryKey,
  );
};

const listBlockedEmailDomains = async () => unwrap(await supabase.rpc('get_blocked_email_domains'));

export const domainsQuery = queryOptions({
  queryKey: ['admin', 'access-gate', 'domains'],
  queryFn: listBlockedEmailDomains,
});

/** Adds a domain, or changes the one of this name. */
export async function setBlockedEmailDomain(
  domain: string,
  isActive: boolean,
  reason: string | null,
) {
  unwrap(
    await supabase.rpc('admin_set_blocked_email_domain', {
      p_domain: domain,
      p_is_active: isActive,
      p_reason: reason,
    }),
  );
  // Awaited, so the caller's promise stays open until the lists on screen have been read again.
  await queryClient.invalidateQueries(domainsQuery);
}

const RESERVED_TERMS_PAGE_SIZE = 10;
/**
 * The common start of the keys of all searches; `readTermsAgain` relies on it.
 */
const TERMS = ['admin', 'access-gate', 'terms'];

/**
 * An empty search is sent as null. `page` brings the limit and the offset under the names the
 * procedure expects.
 */
const listReservedNameTerms = async (search: string, page: { p_limit: number; p_offset: number }) =>
  unwrap(await supabase.rpc('get_reserved_name_terms', { p_search: search || null, ...page }));

export const reservedTermsQuery = (search: string) =>
  procedurePages({
    queryKey: [...TERMS, search],
    size: RESERVED_TERMS_PAGE_SIZE,
    read: (page) => listReservedNameTerms(search, page),
  });

/**
 * Matches by the start of the key, so the pages of every search become stale, not just those of
 * the one on screen: a term that is added or removed may belong to several.
 */
const readTermsAgain = () => queryClient.invalidateQueries({ queryKey: TERMS });

export async function addReservedNameTerm(term: string, reason: string | null) {
  unwrap(await supabase.rpc('admin_add_reserved_name_term', { p_term: term, p_reason: reason }));
  await readTermsAgain();
}

/**
 * Leaves the cache as it is. The caller has to patch the row it shows, as `ReservedTerms` does
 * with `updateRow`.
 */
export async function setReservedNameTermActive(id: string, active: boolean) {
  unwrap(await supabase.rpc('admin_set_reserved_name_term_active', { p_id: id, p_active: active }));
}

export async function removeReservedNameTerm(id: string) {
  unwrap(await supabase.rpc('admin_remove_reserved_name_term', { p_id: id }));
  // Pages are cut by offset, so a removal moves all later rows up: with ten to a page, taking out
  // the third brings the eleventh onto the first page. Hence the pages are read again.
  await readTermsAgain();
}
