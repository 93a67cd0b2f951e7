import type { Server } from 'node:http';
import type { Backend } from '../backend.ts';

/** Serves the client's websocket protocol under /realtime/v1/websocket. */
export function attachRealtime(_server: Server, _backend: Backend): { close(): void } {
  return { close() {} };
}
