/*
 * Answers the server's upgrade requests: one for the realtime path with a valid key becomes a
 * websocket with a Connection of its own, and others are turned away. The connections share one
 * Changes, so a table is watched once however many follow it.
 */
import type { Server } from 'node:http';
import { WebSocketServer } from 'ws';
import { stripRelayPrefix } from '../../src/core/network/relay.ts';
import type { Backend } from '../backend.ts';
import { tokenOf } from '../keys.ts';
import { verifyToken } from '../tokens.ts';
import { Changes } from './changes.ts';
import { Connection } from './connection.ts';

/** Serves the client's websocket protocol, also by way of the relay, which passes it on as it is. */
export function attachRealtime(server: Server, backend: Backend): { close(): void } {
  const changes = new Changes(backend);
  // The handler below does the upgrade itself, after its checks; messages over 1 MiB are refused.
  const sockets = new WebSocketServer({ noServer: true, maxPayload: 1024 * 1024 });

  server.on('upgrade', (request, socket, head) => {
    // An error event that nobody listens to would end the process.
    socket.on('error', () => socket.destroy());
    const address = request.url ?? '/';
    const url = URL.canParse(address, backend.url) ? new URL(address, backend.url) : null;
    if (!url || stripRelayPrefix(url.pathname) !== '/realtime/v1/websocket') {
      return socket.destroy();
    }
    const key = tokenOf(url.searchParams.get('apikey') ?? '', backend);
    try {
      verifyToken(key, backend.jwtSecret, backend.now());
    } catch {
      return socket.end('HTTP/1.1 401 Unauthorized\r\nConnection: close\r\n\r\n');
    }
    sockets.handleUpgrade(request, socket, head, (client) => {
      const version = url.searchParams.get('vsn') ?? '1.0.0';
      new Connection(client, backend, changes, key, version);
    });
  });

  return {
    close() {
      // Closed first, so that the clients cut off next cause no more queries.
      changes.close();
      for (const client of sockets.clients) client.terminate();
    },
  };
}
