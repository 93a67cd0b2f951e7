import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { FormError } from '#/core/errors';
import { routeAfterAuthenticated } from '#/core/session';
import i18n, { loadScreenTexts } from '#/i18n';
import { useFirstTexts } from '#/i18n/first-texts';
import { useAction } from '#/ui/use-action';
import { useCaptcha } from './captcha/use-captcha';
import { DEFAULT_COUNTRY } from './countries';
import { createAccount, ensureSignupCode, signInWithPassword } from './entry';
import { oauthErrorKey, startGoogleSignIn } from './google/sign-in';
import { emailKey, rememberSignup, signupCodeIsOnItsWay } from './signup-code';
import { useRouterInPlace } from './use-router-in-place';

type EntryMode = 'choose' | 'signin' | 'create';

/** `useAction`, with the texts for its outcome: the screen itself opens without them. */
function useWay(work: () => Promise<void>) {
  return useAction(async () => {
    await loadScreenTexts();
    await work();
  });
}

/** What is typed on the entry screen, and the three ways on from there. */
export function useEntry() {
  const { t } = useFirstTexts('auth');
  const router = useRouterInPlace();
  const { returnTo } = useLocalSearchParams<{ returnTo?: string }>();
  const captcha = useCaptcha();
  const [mode, setMode] = useState<EntryMode>('choose');
  const [onlyPhoneIsMissing, setOnlyPhoneIsMissing] = useState(false);
  const [typedEmail, setEmail] = useState('');
  const [password, setPassword] = useState('');
  const [country, setCountry] = useState(DEFAULT_COUNTRY);
  const [phone, setPhone] = useState('');
  const [noAccount, setNoAccount] = useState(false);
  const [newAccount, setNewAccount] = useState<typeof import('./new-account')>();
  const email = emailKey(typedEmail);

  function openCodeScreen(declaredPhone?: string) {
    rememberSignup(email, { password, phone: declaredPhone });
    router.push({ pathname: '/otp', params: { email, type: 'email_signup', returnTo } });
  }

  const signIn = useWay(async () => {
    const reply = await signInWithPassword(email, password, captcha.consume());
    if (reply === 'no-match') {
      setNoAccount(true);
    } else if (reply === 'unconfirmed') {
      await ensureSignupCode(email, captcha.next);
      openCodeScreen();
    } else {
      setPassword('');
      await routeAfterAuthenticated(reply, returnTo, router);
    }
  });

  async function loadNewAccount() {
    const loaded = await import('./new-account');
    setNewAccount(loaded);
    return loaded;
  }
  const openNewAccount = useAction(loadNewAccount);

  const create = useWay(async () => {
    const { problemOfNewAccount, toE164Phone } = await loadNewAccount();
    const problem = problemOfNewAccount(email, password);
    if (problem) throw new FormError(t(`signup.${problem}`));
    const e164 = toE164Phone(phone, country.iso2);
    if (!e164) throw new FormError(t('signup.invalidPhone'));
    if (!signupCodeIsOnItsWay(email)) {
      await createAccount({ email, password, phone: e164 }, captcha.consume());
      await ensureSignupCode(email, captcha.next);
    }
    openCodeScreen(e164);
  });

  const google = useAction(async () => {
    const result = await startGoogleSignIn(returnTo);
    if (result.status === 'success') {
      await routeAfterAuthenticated(result.session, result.returnTo ?? returnTo, router);
    } else if (result.status === 'error') {
      // Not before: browsers open a window only right after a press.
      await loadScreenTexts();
      const key = oauthErrorKey(result.message);
      throw new FormError(
        key === 'generic' ? t('signin.googleError') : i18n.t(`common:error.${key}`),
      );
    }
  });

  const ways = [signIn, openNewAccount, create, google];
  function clearReplies() {
    setNoAccount(false);
    for (const way of ways) if (!way.busy) way.reset();
  }
  const start = (way: (typeof ways)[number]) => () => {
    clearReplies();
    void way.run();
  };
  const busyWithEmail = signIn.busy || create.busy;

  return {
    mode,
    onlyPhoneIsMissing,
    switchTo(next: EntryMode) {
      clearReplies();
      setOnlyPhoneIsMissing(email !== '' && password !== '');
      setMode(next);
      if (next === 'create') void openNewAccount.run();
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
    /** Undefined until its code is there. */
    PhoneInput: newAccount?.PhoneInput,
    phone: { value: phone, onChangeValue: setPhone, country, onChangeCountry: setCountry },
    message: ways.find(({ error }) => error)?.error ?? null,
    noAccount,
    busyWithEmail,
    busyWithGoogle: google.busy,
    mayContinue: !busyWithEmail && !google.busy && email !== '' && password !== '' && captcha.ready,
    captchaProps: captcha.widgetProps,
    signIn: start(signIn),
    create: start(create),
    continueWithGoogle: start(google),
    openForgotPassword: () =>
      router.push({ pathname: '/forgot-password', params: { returnTo, email } }),
    openPrivacyPolicy: () => router.push('/(public)/privacy-policy'),
  };
}
