// What the app sends to the function `payment-initiate`, and what it answers.

export interface PaymentInitiateRequest {
  paymentId: string;
  network: string;
  /** The payer's number, in E.164 form. */
  phoneE164: string;
}

/** Stands in the answer when the payer's operator was asked, whoever connects us to it. */
export const OPERATOR_ASKED = 'saspay';

export interface PaymentInitiateReply {
  ok: true;
  /** The payment that is waited for: an earlier one where the phone was asked for the same thing already. */
  paymentId: string;
  status: string;
  provider: typeof OPERATOR_ASKED;
}
