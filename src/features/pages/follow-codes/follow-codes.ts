import { queryOptions } from '@tanstack/react-query';
import { type AuthorDirectory, fetchAuthorDirectory } from '#/core/authors';
import { supabase } from '#/core/client';
import type { Row } from '#/core/database.gen';
import { unwrap, unwrapJson } from '#/core/errors';
import { queryClient } from '#/core/query';

/** 'SUSPENDED': beyond the number of codes that the plan allows. */
export type FollowCodeStatus = 'ACTIVE' | 'DISABLED' | 'SUSPENDED';

export interface FollowCode {
  id: string;
  code: string;
  label: string | null;
  status: FollowCodeStatus;
  /** Profiles made with this code, and how many of them follow the Page now. */
  totalUses: number;
  currentFollowers: number;
}

export interface FollowCodeUse {
  accountId: string;
  displayName: string;
  handle: string;
  codeUsed: string;
  usedAt: string;
  stillFollowing: boolean;
}

export interface FollowCodeStats {
  tier: Row<'pages'>['subscription_tier'];
  limit: number;
  usedSlots: number;
  totalUses: number;
  currentFollowers: number;
  codes: FollowCode[];
  /** With the deleted codes that somebody used. */
  byCode: {
    code: string;
    label: string | null;
    status: FollowCodeStatus | 'DELETED';
    totalUses: number;
  }[];
  recentUses: FollowCodeUse[];
}

/** A Page's codes and who used them, with the pictures of these people. */
export const followCodesQuery = (pageId: string) =>
  queryOptions({
    queryKey: ['follow-codes', pageId],
    queryFn: async () => {
      const reply = await supabase.rpc('get_page_follow_code_stats', { p_page_id: pageId });
      const stats = unwrapJson<FollowCodeStats>(reply);
      const people: AuthorDirectory = await fetchAuthorDirectory(
        stats.recentUses.map(({ accountId }) => ({ authorAccountId: accountId })),
      );
      return { ...stats, people, readAt: Date.now() };
    },
  });

/** Reads the codes again after a change, whether it succeeded or not. */
async function changing<T>(pageId: string, change: PromiseLike<T>): Promise<T> {
  try {
    return await change;
  } finally {
    await queryClient.invalidateQueries(followCodesQuery(pageId));
  }
}

export const createFollowCode = (pageId: string, label: string, customCode: string | null) =>
  changing(
    pageId,
    supabase
      .rpc('create_page_follow_code', {
        p_page_id: pageId,
        p_label: label.trim() || null,
        p_custom_code: customCode,
      })
      .then(unwrap),
  );

export const setFollowCodeEnabled = (pageId: string, codeId: string, enabled: boolean) =>
  changing(
    pageId,
    supabase
      .rpc('set_page_follow_code_enabled', { p_code_id: codeId, p_enabled: enabled })
      .then(unwrap),
  );

export const deleteFollowCode = (pageId: string, codeId: string) =>
  changing(pageId, supabase.rpc('delete_page_follow_code', { p_code_id: codeId }).then(unwrap));
