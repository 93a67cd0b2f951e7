import { randomUUID } from 'expo-crypto';
import { supabase } from './client';
import type { Database } from './database.gen';
import { BackendError } from './errors';

type Tables = Database['public']['Tables'];

/**
 * Makes the ids of new rows on the device. The same content keeps its id until it was sent
 * successfully, so that a retry after a lost response creates no second row.
 */
export function createSendingIds() {
  let last = { id: '', content: '' };
  return {
    idOf(...content: unknown[]): string {
      const text = JSON.stringify(content);
      if (last.content !== text) last = { id: randomUUID(), content: text };
      return last.id;
    },
    /** Call after a success: the same content sent again is a new row. */
    arrived() {
      last = { id: '', content: '' };
    },
  };
}

/** Inserts a row with an id from `createSendingIds`. If it exists already, an earlier try succeeded. */
export async function insertOnce<
  Table extends 'comments' | 'messages' | 'review_replies' | 'seller_contacts' | 'shares',
>(table: Table, row: Tables[Table]['Insert'] & { id: string }): Promise<void> {
  const { error, status } = await supabase.from(table).insert(row as never);
  if (error && error.code !== '23505') throw new BackendError(error, status);
}
