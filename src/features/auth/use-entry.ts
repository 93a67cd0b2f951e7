import { useLocalSearchParams, useRouter } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { errorText } from '#/core/errors';
import { routeAfterAuthenticated } from '#/core/session';
import { emailSchema, newAccountEmailSchema, passwordSchema } from './account-rules';
import { useCaptcha } from './captcha/use-captcha';
import { DEFAULT_COUNTRY } from './countries';
import { createAccount, ensureSignupCode, signInWithPassword } from './entry';
import { oauthErrorKey, startGoogleSignIn } from './google/sign-in';
import { toE164Phone } from './phone';
import { emailKey, rememberSignup, signupCodeIsOnItsWay } from './signup-code';

export type EntryMode = 'choose' | 'signin' | 'create';

/** What is typed on the entry screen, and the three ways on from there. */
export function useEntry() {
  const { t } = useTranslation('auth');
  const router = useRouter();
  const { returnTo } = useLocalSearchParams<{ returnTo?: string }>();
  const captcha = useCaptcha();
  const [mode, setMode] = useState<EntryMode>('choose');
  const [onlyPhoneIsMissing, setOnlyPhoneIsMissing] = useState(false);
  const [typedEmail, setEmail] = useState('');
  const [password, setPassword] = useState('');
  const [country, setCountry] = useState(DEFAULT_COUNTRY);
  const [phone, setPhone] = useState('');
  const [message, setMessage] = useState<string | null>(null);
  const [noAccount, setNoAccount] = useState(false);
  const [running, setRunning] = useState<'email' | 'google' | null>(null);
  const email = emailKey(typedEmail);

  function clearAnswers() {
    setMessage(null);
    setNoAccount(false);
  }

  async function run(way: 'email' | 'google', task: () => Promise<void>) {
    clearAnswers();
    setRunning(way);
    try {
      await task();
    } catch (error) {
      setMessage(errorText(error));
    } finally {
      setRunning(null);
    }
  }

  function openCodeScreen(declaredPhone?: string) {
    rememberSignup(email, { password, phone: declaredPhone });
    router.push({ pathname: '/otp', params: { email, type: 'email_signup', returnTo } });
  }

  const signIn = () =>
    run('email', async () => {
      const answer = await signInWithPassword(email, password, captcha.consume());
      if (answer === 'no-match') {
        setNoAccount(true);
      } else if (answer === 'unconfirmed') {
        await ensureSignupCode(email, captcha.next);
        openCodeScreen();
      } else {
        setPassword('');
        await routeAfterAuthenticated(answer, returnTo, router);
      }
    });

  const create = () =>
    run('email', async () => {
      const e164 = toE164Phone(phone, country.iso2);
      if (!emailSchema.safeParse(email).success) setMessage(t('signup.invalidEmail'));
      else if (!newAccountEmailSchema.safeParse(email).success)
        setMessage(t('signup.emailPlusAlias'));
      else if (!passwordSchema.safeParse(password).success) setMessage(t('signup.invalidPassword'));
      else if (!e164) setMessage(t('signup.invalidPhone'));
      else {
        if (!signupCodeIsOnItsWay(email)) {
          await createAccount({ email, password, phone: e164 }, captcha.consume());
        }
        openCodeScreen(e164);
      }
    });

  const continueWithGoogle = () =>
    run('google', async () => {
      const result = await startGoogleSignIn(returnTo);
      if (result.status === 'success') {
        await routeAfterAuthenticated(result.session, result.returnTo ?? returnTo, router);
      } else if (result.status === 'error') {
        const key = oauthErrorKey(result.message);
        setMessage(key === 'generic' ? t('signin.googleError') : t(`common:error.${key}`));
      }
    });

  return {
    mode,
    onlyPhoneIsMissing,
    switchTo(next: EntryMode) {
      clearAnswers();
      setOnlyPhoneIsMissing(email !== '' && password !== '');
      setMode(next);
    },
    email: typedEmail,
    setEmail(text: string) {
      setNoAccount(false);
      setEmail(text);
    },
    password,
    setPassword(text: string) {
      setNoAccount(false);
      setPassword(text);
    },
    phone: { value: phone, onChangeValue: setPhone, country, onChangeCountry: setCountry },
    message,
    noAccount,
    running,
    mayContinue: !running && email !== '' && password !== '' && captcha.ready,
    captchaProps: captcha.widgetProps,
    signIn,
    create,
    continueWithGoogle,
    openForgotPassword: () =>
      router.push({ pathname: '/forgot-password', params: { returnTo, email } }),
    openPrivacyPolicy: () => router.push('/(public)/privacy-policy'),
  };
}
