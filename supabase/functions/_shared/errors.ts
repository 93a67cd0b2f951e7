/** An answer that the app shows; the message begins with the code by which it finds its text. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly status = 400,
    /** What else the app has to know. */
    readonly details: object = {},
  ) {
    super(message);
  }
}

interface Failure {
  message: string;
  code?: string;
  /** The storage's own, whatever the reply's is. */
  statusCode?: string;
}

// Not allowed, and a login that is no longer valid.
const STATUS_OF: Record<string, number> = { '42501': 403, PGRST301: 401, PGRST303: 401 };

type Reply = { data: unknown; error: Failure | null; status?: number };
type DataOf<R extends Reply> = Extract<R, { error: null }>['data'];

/** The data of a database reply. What the database refuses on purpose is passed on to the app. */
export function unwrap<R extends Reply>(reply: R): DataOf<R> {
  if (!reply.error) return reply.data;
  const { message, code = '', statusCode = reply.status } = reply.error;
  // A wrong key or token that was refused before the database has no code.
  const refused = [401, 403].find((status) => status === Number(statusCode));
  const status = STATUS_OF[code] ?? (message.startsWith('ERR-') ? 400 : refused);
  if (status) throw new Refusal(message, status);
  // It is logged: without the details, which quote whole rows, be it a report on somebody's skin.
  throw new Error(`${message} ${code}`);
}
