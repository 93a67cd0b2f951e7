export interface ExchangeOptions {
  /** When further attempts start, counted from the first one. */
  hedgeDelaysMs: readonly number[];
  deadlineMs: number;
  /** Replies with these statuses do not end a read while something better may come. */
  retryOnStatus: readonly number[];
}

/** Limits the retries of the whole app, so as not to overload a failing backend. */
export class RetryBudget {
  private tokens: number;

  constructor(private readonly limits?: { initial: number; max: number; perRequest: number }) {
    this.tokens = limits ? Math.min(limits.initial, limits.max) : Number.POSITIVE_INFINITY;
  }

  gain(): void {
    if (this.limits) this.tokens = Math.min(this.tokens + this.limits.perRequest, this.limits.max);
  }

  spend(): boolean {
    if (this.tokens < 1) return false;
    this.tokens -= 1;
    return true;
  }
}

/** Sends a read several times: again after each delay, or as soon as all earlier attempts have failed. */
export class Exchange {
  readonly reply: Promise<Response>;
  readonly startedAt = Date.now();
  private readonly attempts: AbortController[] = [];
  private readonly timers: ReturnType<typeof setTimeout>[] = [];
  private inFlight = 0;
  private settled = false;
  private kept?: { reply: Response; attempt: AbortController };
  private failure: unknown = new Error('ERR-NET-FAILED');
  private resolve!: (reply: Response) => void;
  private reject!: (error: unknown) => void;

  constructor(
    private readonly send: (signal: AbortSignal) => Promise<Response>,
    private readonly options: ExchangeOptions,
    private readonly budget: RetryBudget,
  ) {
    this.reply = new Promise((resolve, reject) => {
      this.resolve = resolve;
      this.reject = reject;
    });
    this.launch();
    for (const delay of options.hedgeDelaysMs) {
      this.timers.push(setTimeout(() => this.launch(), delay));
    }
    const expire = () => this.finish(new Error('ERR-NET-TIMEOUT'));
    this.timers.push(setTimeout(expire, options.deadlineMs));
  }

  get attemptCount(): number {
    return this.attempts.length;
  }

  private get mayLaunch(): boolean {
    return this.attempts.length <= this.options.hedgeDelaysMs.length;
  }

  private launch(): void {
    if (this.settled || !this.mayLaunch) return;
    if (this.attempts.length > 0 && !this.budget.spend()) {
      if (this.inFlight === 0) this.finish(this.failure);
      return;
    }
    const attempt = new AbortController();
    this.attempts.push(attempt);
    this.inFlight += 1;
    this.send(attempt.signal).then(
      (reply) => this.onReply(reply, attempt),
      (error) => this.onFailure(error),
    );
  }

  private onReply(reply: Response, attempt: AbortController): void {
    if (this.settled) return;
    if (!this.options.retryOnStatus.includes(reply.status)) {
      this.settle(attempt);
      this.resolve(reply);
      return;
    }
    this.kept = { reply, attempt };
    this.onAttemptLost();
  }

  private onFailure(error: unknown): void {
    if (this.settled) return;
    this.failure = error;
    this.onAttemptLost();
  }

  private onAttemptLost(): void {
    this.inFlight -= 1;
    if (this.inFlight > 0) return;
    if (this.mayLaunch) this.launch();
    else this.finish(this.failure);
  }

  /** No attempt succeeded: a response with an error status is preferred to a network error. */
  private finish(error: unknown): void {
    this.settle(this.kept?.attempt);
    if (this.kept) this.resolve(this.kept.reply);
    else this.reject(error);
  }

  /** Aborts all attempts but the one whose reply is handed out: its body is still to be read. */
  private settle(handedOut?: AbortController): void {
    this.settled = true;
    for (const timer of this.timers) clearTimeout(timer);
    for (const attempt of this.attempts) if (attempt !== handedOut) attempt.abort();
  }
}
