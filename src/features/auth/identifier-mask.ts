/** Hides the start of an address, so that its owner knows it and nobody else learns it. */
export function maskEmailLocalPart(email: string): string {
  const at = email.indexOf('@');
  if (at < 1) return email;
  const shown = Math.min(4, Math.max(1, at - 1));
  return '*'.repeat(at - shown) + email.slice(at - shown);
}

/** Hides all of a phone number or address but its end. */
export function maskIdentifier(identifier: string): string {
  return '•'.repeat(Math.max(0, identifier.length - 2)) + identifier.slice(-2);
}
