import { type Call, text } from './call.ts';
import { AuthError } from './errors.ts';

const invalid = (message: string) => new AuthError(400, 'validation_failed', message);

export function readEmail(value: string): string {
  const email = value.trim().toLowerCase();
  if (email.length > 254 || !/^[^\s@<>()",;:\\]+@[^\s@.]+(\.[^\s@.]+)+$/.test(email)) {
    throw invalid('Unable to validate email address: invalid format');
  }
  return email;
}

/** Numbers are kept without their plus sign, as hosted. */
export function readPhone(value: string): string {
  const phone = value.replaceAll(' ', '').replace(/^\+/, '');
  if (!/^[1-9]\d{6,14}$/.test(phone)) throw invalid('Invalid phone number format (E.164 required)');
  return phone;
}

export type Address = { key: 'email' | 'phone'; value: string };

/** The one address that a request names. */
export function readAddress(call: Call): Address {
  const email = text(call, 'email');
  const phone = text(call, 'phone');
  if (email && phone) throw invalid('Only an email address or phone number should be provided');
  if (email) return { key: 'email', value: readEmail(email) };
  if (phone) return { key: 'phone', value: readPhone(phone) };
  throw invalid('One of email or phone must be set');
}
