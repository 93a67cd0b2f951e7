import { emailSchema, newAccountEmailSchema, passwordSchema } from './account-rules';

// What only newcomers need: it is loaded when somebody wants an account.
export { PhoneInput } from './components/PhoneInput';
export { toE164Phone } from './phone';

/** What has to be corrected before an account can be created. */
export function problemOfNewAccount(email: string, password: string) {
  if (!emailSchema.safeParse(email).success) return 'invalidEmail';
  if (!newAccountEmailSchema.safeParse(email).success) return 'emailPlusAlias';
  if (!passwordSchema.safeParse(password).success) return 'invalidPassword';
  return undefined;
}
