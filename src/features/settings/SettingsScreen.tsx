import type { Href } from 'expo-router';
import type { ReactNode } from 'react';
import { useAccountId } from '#/core/session';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';

/** The frame of a screen that the settings lead to. */
export function SettingsScreen({
  title,
  parent = '/(app)/(me)/settings',
  children,
}: {
  title: string;
  /** Where "back" leads when nothing is behind the screen. */
  parent?: Href;
  /** Settings are always the person's own, whomever they act as. */
  children: (accountId: string) => ReactNode;
}) {
  const accountId = useAccountId();
  return (
    <Screen title={title} onBack={() => goBackOr(parent)}>
      {accountId && children(accountId)}
    </Screen>
  );
}
