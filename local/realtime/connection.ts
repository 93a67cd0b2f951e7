/*
 * Speaks the channel protocol with one client over its websocket. Incoming messages are decoded
 * and handled strictly one after another; a join checks the token, turns the wanted rows into
 * subscriptions and registers a subscriber with Changes, which then calls back to send what it
 * finds. The channels map remembers that subscriber per topic, for renewing its token and for
 * removing it on leaving, rejoining or closing.
 */
import type { WebSocket } from 'ws';
import type { Backend } from '../backend.ts';
import { type Claims, verifyToken } from '../tokens.ts';
import type { Changes, Subscriber, Subscription } from './changes.ts';
import { readFilters } from './filters.ts';
import { findTable } from './tables.ts';

interface Message {
  joinRef: string | null;
  ref: string | null;
  topic: string;
  event: string;
  payload: Record<string, unknown>;
}

interface WantedRows {
  event: string;
  schema: string;
  table: string;
  filter?: string;
}

/**
 * Shared by the connections of this process, so that no two subscriptions get the same id.
 */
let lastSubscriptionId = 0;

function decode(text: string): Message {
  const message = JSON.parse(text);
  if (!Array.isArray(message)) return { joinRef: message.join_ref ?? null, ...message };
  const [joinRef, ref, topic, event, payload] = message;
  return { joinRef, ref, topic, event, payload };
}

/** One client's websocket: its channels, each following rows under the person's token. */
export class Connection {
  private readonly channels = new Map<string, { joinRef: string | null; subscriber: Subscriber }>();
  /**
   * Each message waits for the one before, so a leave can't overtake a join that is still asking
   * the database. The catch keeps the chain alive after a message that fails.
   */
  private queue = Promise.resolve();

  constructor(
    private readonly socket: WebSocket,
    private readonly backend: Backend,
    private readonly changes: Changes,
    private readonly key: string,
    /** Version 1 writes messages as records, version 2 as lists. */
    private readonly version: string,
  ) {
    socket.on('message', (data, isBinary) => {
      // Binary frames carry messages between clients, which nothing here uses.
      if (isBinary) return;
      this.queue = this.queue
        .then(() => this.handle(decode(data.toString())))
        .catch((error) => {
          if (socket.readyState === socket.OPEN) console.error('Realtime:', error);
        });
    });
    // A frame that breaks the protocol: the socket closes itself.
    socket.on('error', () => undefined);
    socket.on('close', () => {
      // Queued like a message: a join under way first finishes registering its subscriber, which
      // is then removed with the others.
      this.queue = this.queue.then(() => this.leaveAll()).catch(() => undefined);
    });
  }

  private async handle(message: Message): Promise<void> {
    switch (message.event) {
      case 'phx_join':
        return this.join(message);
      case 'access_token':
        return this.renewToken(message);
      case 'phx_leave':
        await this.leave(message.topic);
        this.reply(message, 'ok', {});
        // The close notice carries the join's reference as its ref, unlike the reply before it,
        // which repeats the ref of the request.
        return this.send({ ...message, ref: message.joinRef, event: 'phx_close', payload: {} });
      default:
        return this.reply(message, 'ok', {});
    }
  }

  private async join(message: Message): Promise<void> {
    const { topic, joinRef, payload } = message;
    // Joining a topic again replaces the former subscriber, which would otherwise go on receiving
    // beside the new one.
    await this.leave(topic);
    const config = (payload.config ?? {}) as { postgres_changes?: WantedRows[] };
    const wanted = config.postgres_changes ?? [];
    const subscriptions: Subscription[] = [];
    const answers: (WantedRows & { id: number })[] = [];
    let claims: Claims;
    try {
      claims = this.read(payload.access_token);
      for (const rows of wanted) {
        // The id is given out before the table is looked up, so the answers match the wanted rows
        // in number and order even where a table isn't found.
        const id = ++lastSubscriptionId;
        answers.push({ ...rows, id });
        const table = await findTable(this.backend.db, rows.schema, rows.table);
        if (!table) continue;
        const filters = await readFilters(this.backend.db, table, claims.role, rows.filter ?? '');
        // An event that isn't text throws here, within the try, and the whole join is answered
        // with an error, as for a bad token or filter.
        subscriptions.push({ id, table, event: rows.event.toUpperCase(), filters });
      }
    } catch (error) {
      return this.reply(message, 'error', { reason: (error as Error).message });
    }
    const subscriber: Subscriber = {
      claims,
      subscriptions,
      receive: (ids, data) =>
        this.send({ joinRef, ref: null, topic, event: 'postgres_changes', payload: { ids, data } }),
    };
    this.channels.set(topic, { joinRef, subscriber });
    // Awaited before the reply, so that the client hears "ok" only once its tables are watched.
    await this.changes.add(subscriber);
    this.reply(message, 'ok', { postgres_changes: answers });
    // With two tables wanted and one found, 1 differs from 2 and the status is "error", though the
    // found one is followed. A channel that wants no rows gets no such message.
    if (wanted.length > 0) this.tellState(message, subscriptions.length === wanted.length);
  }

  private tellState({ topic, joinRef }: Message, complete: boolean): void {
    const payload = {
      channel: topic.replace(/^realtime:/, ''),
      extension: 'postgres_changes',
      status: complete ? 'ok' : 'error',
      message: complete
        ? 'Subscribed to PostgreSQL'
        : 'Unable to subscribe to changes: a table is not in the publication supabase_realtime',
    };
    this.send({ joinRef, ref: null, topic, event: 'system', payload });
  }

  private renewToken({ topic, payload }: Message): void {
    const channel = this.channels.get(topic);
    if (!channel) return;
    try {
      // Changes holds this same object, so the new claims count from the next delivery on. When
      // read() throws, nothing is assigned.
      channel.subscriber.claims = this.read(payload.access_token);
    } catch {
      // The former token holds until it runs out, and nothing is received after that.
    }
  }

  private read(token: unknown): Claims {
    // The client sends its key where it has no token.
    const text = typeof token === 'string' && token && !token.startsWith('sb_') ? token : this.key;
    return verifyToken(text, this.backend.jwtSecret, this.backend.now());
  }

  private async leave(topic: string): Promise<void> {
    const channel = this.channels.get(topic);
    this.channels.delete(topic);
    if (channel) await this.changes.remove(channel.subscriber);
  }

  private async leaveAll(): Promise<void> {
    for (const topic of [...this.channels.keys()]) await this.leave(topic);
  }

  private reply(message: Message, status: 'ok' | 'error', response: unknown): void {
    // Keeps the ref and topic of the message, by which the client finds the request that is
    // answered.
    this.send({ ...message, event: 'phx_reply', payload: { status, response } });
  }

  private send({ joinRef, ref, topic, event, payload }: Message): void {
    // Changes may still deliver between the closing of the socket and leaveAll; such messages are
    // dropped.
    if (this.socket.readyState !== this.socket.OPEN) return;
    const message = this.version.startsWith('1.')
      ? { join_ref: joinRef, ref, topic, event, payload }
      : [joinRef, ref, topic, event, payload];
    this.socket.send(JSON.stringify(message));
  }
}
