/** One thing that the system sent to the outside world: an e-mail, a text message, a push. */
export interface SentMessage {
  id: number;
  kind: 'email' | 'sms' | 'push';
  to: string;
  subject: string;
  body: string;
  /** The one-time code in the message, where it carries one. */
  code?: string;
  /** What the app reads when the push is pressed. */
  data?: Record<string, string>;
  sentAt: string;
}

/** Stands in for the mail, text-message and push services: keeps what was sent, to be read. */
export class Outbox {
  readonly messages: SentMessage[] = [];
  /** Set to make the next deliveries fail, as an unreachable service does. */
  failing = false;
  private nextId = 1;

  send(message: Omit<SentMessage, 'id' | 'sentAt'>, now = Date.now()): void {
    if (this.failing) throw new Error(`${message.kind} service unavailable`);
    this.messages.push({ ...message, id: this.nextId++, sentAt: new Date(now).toISOString() });
    if (this.messages.length > 500) this.messages.shift();
  }

  /** The newest message to an address; tests read codes from it. */
  last(to: string): SentMessage | undefined {
    return this.messages.findLast((message) => message.to === to);
  }
}
