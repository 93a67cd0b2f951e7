import { json } from '../backend.ts';
import { TokenError } from '../tokens.ts';

/** A refusal as the hosted service words it; the real status travels in the body. */
export class StorageError extends Error {
  constructor(
    readonly statusCode: number,
    readonly error: string,
    message: string,
  ) {
    super(message);
  }
}

export const objectNotFound = () => new StorageError(404, 'not_found', 'Object not found');
export const bucketNotFound = () => new StorageError(404, 'Bucket not found', 'Bucket not found');

function refusalOf(error: unknown): StorageError | undefined {
  if (error instanceof StorageError) return error;
  if (error instanceof TokenError) return new StorageError(403, 'Unauthorized', error.message);
  if (error instanceof URIError) return new StorageError(400, 'InvalidKey', 'Invalid path');
  const { code, message } = error as { code?: string; message: string };
  if (code === '42501') return new StorageError(403, 'Unauthorized', message);
  if (code === '23505') return new StorageError(409, 'Duplicate', 'The resource already exists');
  // A value that the database can't hold.
  if (code?.startsWith('22')) return new StorageError(400, 'invalid_request', message);
}

export function errorReply(error: unknown): Response {
  const refusal = refusalOf(error);
  if (!refusal) throw error;
  const { statusCode, message } = refusal;
  return json({ statusCode: String(statusCode), error: refusal.error, message }, 400);
}
