/** One operator in one country, in the form in which the database keeps it. */
export interface OperatorRate {
  network_code: string;
  network_name: string;
  /** ISO 3166-1, two capital letters. */
  country_code: string;
  country_name: string;
  currency: string;
  payin_available: boolean;
  payin_otp_required: boolean;
  payin_tiers: Record<string, unknown>[] | null;
}

export interface PayinRequest {
  /** Our payment's id. A second request with the same one prompts nobody again. */
  reference: string;
  amount: number;
  currency: string;
  network: string;
  /** E.164. */
  phone: string;
}

export interface PayinOutcome {
  status: 'SUCCEEDED' | 'FAILED' | 'CANCELLED';
  amount: number;
}

/** What became of the request with this reference. */
export interface PayinNews extends PayinOutcome {
  reference: string;
}

/** What the Mobile Money aggregator does for us; what became of a request it tells by callback. */
export interface Aggregator {
  /** Asks the payer's phone for a confirmation. Throws `PayinRefused`, or anything when unsure. */
  requestPayin(request: PayinRequest): Promise<void>;
  /**
   * What its callback says, which may be nothing that matters here. Null for one that isn't its own: anybody may
   * call.
   */
  readCallback(request: Request): Promise<PayinNews | 'no news' | null>;
  /** What became of a request, should its callback be lost; null while that is open. Throws when unsure. */
  outcomeOf(reference: string): Promise<PayinOutcome | null>;
  listOperators(): Promise<OperatorRate[]>;
}

/** A no that the aggregator gives a reason for: nobody was prompted, and nobody will be. */
export class PayinRefused extends Error {
  constructor(readonly reason: 'phone' | 'amount') {
    super(reason);
  }
}
