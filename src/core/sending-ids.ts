import { randomUUID } from 'expo-crypto';
import { supabase } from './client';
import { BackendError } from './errors';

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
export async function insertOnce(
  table: string,
  row: { id: string; [column: string]: unknown },
): Promise<void> {
  const { error } = await supabase.from(table).insert(row);
  if (error && error.code !== '23505') throw new BackendError(error);
}
