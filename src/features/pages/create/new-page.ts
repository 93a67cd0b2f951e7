import { queryOptions } from '@tanstack/react-query';
import type { z } from 'zod';
import { create } from 'zustand';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { queryClient } from '#/core/query';
import { onPersonLeaves } from '#/core/sign-out';
import { type PageAddress, pageQuery, refreshPage } from '../page';
import { columnsOf, type TypedColumn } from '../page-form';
import type { createPageSchema } from '../page-schema';

export type NewPage = z.output<typeof createPageSchema>;

interface DraftStore {
  draft: NewPage | null;
  setDraft: (draft: NewPage) => void;
  clear: () => void;
}

/** Holds the checked form between the step that fills it in and the step that creates the Page. */
export const usePageCreationDraftStore = create<DraftStore>((set) => ({
  draft: null,
  setDraft: (draft) => set({ draft }),
  clear: () => set({ draft: null }),
}));
onPersonLeaves(() => usePageCreationDraftStore.getState().clear());

/** Whether a handle is free: 'TAKEN' and 'RESERVED' are not. */
export const handleStatusQuery = (handle: string) =>
  queryOptions({
    queryKey: ['page-handle', handle],
    queryFn: async () => {
      const reply = unwrap(await supabase.rpc('check_page_handle_available', { p_handle: handle }));
      return (reply as { status?: string } | null)?.status ?? 'AVAILABLE';
    },
  });

/** Whether a verified Page has this name. */
export const isNameTakenQuery = (name: string) =>
  queryOptions({
    queryKey: ['page-name', name],
    queryFn: async () =>
      unwrap(
        await supabase
          .from('pages')
          .select('id')
          .ilike('name', name.replace(/[\\%_]/g, '\\$&'))
          .eq('verification_status', 'VERIFIED')
          .is('deleted_at', null)
          .limit(1),
      ).length > 0,
  });

/** Creates the Page and returns its id. The same call sent twice creates one Page. */
export async function createPage(page: NewPage): Promise<string> {
  const columns = columnsOf(page);
  const typed = {
    p_name: columns.name,
    p_description: columns.description,
    p_phone: columns.phone,
    p_email: columns.email,
    p_address: columns.address,
    p_beauty_tags: columns.beauty_tags,
  } satisfies Record<`p_${TypedColumn}`, unknown>;
  const created = unwrap(
    await supabase.rpc('create_page', {
      ...typed,
      p_handle: page.handle,
      p_category: page.category,
    }),
  );
  // The next screen names it at once.
  queryClient.setQueryData(pageQuery(created.id).queryKey, {
    ...created,
    address: created.address as PageAddress | null,
  });
  refreshPage(created.id);
  return created.id;
}
