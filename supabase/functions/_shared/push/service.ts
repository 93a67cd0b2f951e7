export interface PushMessage {
  /** The device's token. */
  to: string;
  title: string;
  body: string;
  /** What the app reads when the message is pressed. */
  data: { type: string; page_id?: string; target_type?: string; target_id?: string };
}

/**
 * `gone`: the token reaches no phone of ours any more. `failed` is worth another try. `unclear`: taken, but with an
 * answer that can't be read; sent again, it might arrive many times.
 */
export type PushOutcome = 'sent' | 'gone' | 'failed' | 'unclear';

/** Brings messages to phones. */
export interface PushService {
  /** At most a hundred at once; one outcome each, in their order. */
  send(messages: PushMessage[]): Promise<PushOutcome[]>;
}
