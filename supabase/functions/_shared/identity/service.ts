interface IdentityCheck {
  id: string;
  /** Opens the check in the phone's own screens. */
  clientToken: string;
  /** The same check as a web page. */
  url: string;
}

/** The outside service that compares a person with their papers. What it found it tells by callback. */
export interface IdentityService {
  /** The key that its callbacks are signed with. */
  callbackSecret: string;
  /** `reference` is our request's id, whose unfinished check goes on; `phone` is in E.164. */
  startCheck(reference: string, phone: string): Promise<IdentityCheck>;
  /** A photo that a decision names; null where there is none any more. */
  loadPhoto(address: string): Promise<Uint8Array | null>;
}
