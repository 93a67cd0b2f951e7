import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { CenteredContainer } from '#/ui/CenteredContainer';
import { spacing } from '#/ui/tokens';
import { AdminSidebarShell } from '../shell/AdminSidebarShell';
import type { NavKey } from '../shell/nav';

/** A screen of cards in which staff change settings. */
export function SettingsScreen({
  tabs,
  children,
  ...shell
}: {
  activeKey: NavKey;
  title: string;
  subtitle: string;
  /** Stays above while the cards are scrolled. */
  tabs?: ReactNode;
  children: ReactNode;
}) {
  return (
    <AdminSidebarShell {...shell}>
      {tabs}
      <CenteredContainer contentContainerStyle={styles.content} keyboardShouldPersistTaps="handled">
        {children}
      </CenteredContainer>
    </AdminSidebarShell>
  );
}

const styles = StyleSheet.create({
  content: { padding: spacing.md, paddingBottom: spacing.xl, gap: spacing.lg },
});
