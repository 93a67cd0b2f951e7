/** What a hosted project sets in its dashboard; tests change single values. */
export interface AuthSettings {
  accessTokenSeconds: number;
  codeSeconds: number;
  /** Least time between two codes to one address. */
  secondsBetweenCodes: number;
  /** Codes by e-mail (and, counted apart, by text message) that the whole service sends an hour. */
  messagesPerHour: number;
  /** Whether the old address must confirm a change of e-mail too. The app reckons with one code. */
  secureEmailChange: boolean;
  /** Whether sign-in, sign-up and requests for codes need a bot-check token. */
  captcha: boolean;
  /** Client identifiers for which ID tokens are accepted. */
  googleClientIds: string[];
  /** Where a browser may be sent back to after a provider's page, besides the backend's own site. */
  redirectUrls: string[];
}

export const defaultAuthSettings = (): AuthSettings => ({
  accessTokenSeconds: 3600,
  codeSeconds: 3600,
  secondsBetweenCodes: 60,
  messagesPerHour: Number.POSITIVE_INFINITY,
  secureEmailChange: false,
  captcha: false,
  googleClientIds: ['local-google-client'],
  redirectUrls: ['dedevav://auth-callback'],
});
