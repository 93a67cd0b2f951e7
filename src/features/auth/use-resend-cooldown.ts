import { useEffect, useEffectEvent, useState } from 'react';
import { getRemainingCooldownSeconds } from './otp-cooldown';

/** Counts down until another code may be asked for. */
export function useResendCooldown(email: string) {
  const [deadline, setDeadline] = useState(0);
  const [now, setNow] = useState(Date.now);
  const seconds = Math.max(0, Math.ceil((deadline - now) / 1000));
  const running = seconds > 0;

  function start(forSeconds: number) {
    setNow(Date.now());
    setDeadline(Date.now() + forSeconds * 1000);
  }

  const goOnCounting = useEffectEvent((left: number) => left > 0 && start(left));
  useEffect(() => {
    let wanted = true;
    void getRemainingCooldownSeconds(email).then((left) => {
      if (wanted) goOnCounting(left);
    });
    return () => {
      wanted = false;
    };
  }, [email]);

  useEffect(() => {
    if (!running) return;
    const ticker = setInterval(() => setNow(Date.now()), 1000);
    return () => clearInterval(ticker);
  }, [running]);

  return { seconds, start };
}
