import { randomUUID } from 'expo-crypto';
import { supabase } from './client';
import type { Database } from './database.gen';
import { BackendError } from './errors';

type Tables = Database['public']['Tables'];

/**
 * Chooses the ids under which things are sent: the same content keeps its id until it has arrived, so
 * that another try after a lost answer makes no second row.
 */
export function createSendingIds() {
  let last = { id: '', content: '' };
  return {
    idOf(...content: unknown[]): string {
      const text = JSON.stringify(content);
      if (last.content !== text) last = { id: randomUUID(), content: text };
      return last.id;
    },
    /** The same content, sent again, is now meant to be there twice. */
    arrived() {
      last = { id: '', content: '' };
    },
  };
}

/** Adds a row under its sender's id. One that is there already came with an earlier try. */
export async function insertOnce<
  Table extends 'comments' | 'messages' | 'review_replies' | 'shares',
>(table: Table, row: Tables[Table]['Insert'] & { id: string }): Promise<void> {
  const { error } = await supabase.from(table).insert(row as never);
  if (error && error.code !== '23505') throw new BackendError(error);
}
