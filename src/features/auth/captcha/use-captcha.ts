import { useEffect, useState } from 'react';
import { createStore, useStore } from 'zustand';
import { captchaEnabled } from './check-page';

const LONGEST_WAIT = 30_000;

export interface CaptchaHandle {
  /** False while a token is awaited: the action that needs one stays disabled. */
  ready: boolean;
  /** For `CaptchaWidget`. */
  widgetProps: { resetKey: number; onToken: (token: string | null) => void };
  /** The token for one call to the authentication service; a new check starts at once. */
  consume: () => string | undefined;
  /** The token for a further call of the same action, awaited when none is there yet. */
  next: () => Promise<string | undefined>;
}

/** Holds the token of the bot check: each is good for one call. */
export function createCaptcha() {
  const store = createStore(() => ({ token: null as string | null, resetKey: 0 }));
  let endWait = () => {};

  function onToken(token: string | null) {
    store.setState({ token });
    if (token) endWait();
  }

  function consume() {
    if (!captchaEnabled()) return undefined;
    const { token, resetKey } = store.getState();
    store.setState({ token: null, resetKey: resetKey + 1 });
    return token ?? undefined;
  }

  async function next() {
    if (captchaEnabled() && !store.getState().token) {
      await new Promise<void>((resolve) => {
        const timer = setTimeout(resolve, LONGEST_WAIT);
        endWait = () => {
          clearTimeout(timer);
          resolve();
        };
      });
    }
    return consume();
  }

  return { store, onToken, consume, next, stopWaiting: () => endWait() };
}

export function useCaptcha(): CaptchaHandle {
  const [captcha] = useState(createCaptcha);
  const { token, resetKey } = useStore(captcha.store);
  useEffect(() => captcha.stopWaiting, [captcha]);
  return {
    ready: !captchaEnabled() || token !== null,
    widgetProps: { resetKey, onToken: captcha.onToken },
    consume: captcha.consume,
    next: captcha.next,
  };
}
