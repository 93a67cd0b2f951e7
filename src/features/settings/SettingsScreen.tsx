import type { ReactNode } from 'react';
import { useSessionStore } from '#/core/session';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';

/** The frame of a screen that the settings lead to. */
export function SettingsScreen({
  title,
  children,
}: {
  title: string;
  /** Settings are always the person's own, whomever they act as. */
  children: (accountId: string) => ReactNode;
}) {
  const accountId = useSessionStore((state) => state.session?.user.id);
  return (
    <Screen title={title} onBack={() => goBackOr('/(app)/(me)/settings')}>
      {accountId && children(accountId)}
    </Screen>
  );
}
