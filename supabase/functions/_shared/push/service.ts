export interface PushMessage {
  /** The device's token. */
  to: string;
  title: string;
  body: string;
  /** What the app reads when the message is pressed. */
  data: { type: string; page_id?: string; target_type?: string; target_id?: string };
}

/** `gone`: the app is no longer on that device. `failed` is worth another try. */
export type PushOutcome = 'sent' | 'gone' | 'failed';

/** Brings messages to phones. */
export interface PushService {
  /** At most a hundred at once; one outcome each, in their order. */
  send(messages: PushMessage[]): Promise<PushOutcome[]>;
}
