/*
 * Lays out a settings screen: the admin shell around a centered column, with an optional header
 * above the cards. The cards come from a render function that Loaded calls with the query's data,
 * so callers need not handle a missing result.
 */
import type { UseQueryResult } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { CenteredContainer } from '#/ui/CenteredContainer';
import { Loaded } from '#/ui/Loaded';
import { spacing } from '#/ui/tokens';
import { AdminSidebarShell } from '../shell/AdminSidebarShell';
import type { NavKey } from '../shell/nav';

/** A screen of cards in which staff change settings, shown once those were read. */
export function SettingsScreen<T>({
  query,
  header,
  children,
  ...shell
}: {
  activeKey: NavKey;
  title: string;
  subtitle: string;
  query: UseQueryResult<T>;
  /** Above what was read. */
  header?: ReactNode;
  children: (data: T) => ReactNode;
}) {
  // The header stands outside Loaded, so it does not depend on how the query went. The shell gets
  // the remaining props: activeKey, title and subtitle.
  return (
    <AdminSidebarShell {...shell}>
      <CenteredContainer contentContainerStyle={styles.content} keyboardShouldPersistTaps="handled">
        {header}
        <Loaded query={query}>
          {(data) => <View style={styles.cards}>{children(data)}</View>}
        </Loaded>
      </CenteredContainer>
    </AdminSidebarShell>
  );
}

const styles = StyleSheet.create({
  content: { padding: spacing.md, paddingBottom: spacing.xl, gap: spacing.md },
  cards: { gap: spacing.lg },
});
