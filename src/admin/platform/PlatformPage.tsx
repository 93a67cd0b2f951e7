/*
 * Puts the children into the console's sidebar shell, inside one centred scroll view whose
 * greatest width depends on `wide`.
 */
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { spacing, webContentMaxWidth } from '#/ui/tokens';
import { DASHBOARD_MAX_WIDTH } from '../kit/dashboard-kit';
import { AdminSidebarShell } from '../shell/AdminSidebarShell';
import type { NavKey } from '../shell/nav';

/** A screen of the console that scrolls as a whole. */
export function PlatformPage({
  wide,
  children,
  ...shell
}: {
  activeKey: NavKey;
  /**
   * Takes null or nothing, and reaches the shell with the other rest props.
   */
  permission?: null;
  title: string;
  /** With room for figures side by side. */
  wide?: boolean;
  children: ReactNode;
}) {
  return (
    <AdminSidebarShell {...shell}>
      <ScrollView
        contentContainerStyle={[
          styles.content,
          { maxWidth: wide ? DASHBOARD_MAX_WIDTH : webContentMaxWidth },
        ]}
      >
        {children}
      </ScrollView>
    </AdminSidebarShell>
  );
}

/**
 * The content fills a narrow screen by its full width; on a broad one `maxWidth` stops it and
 * `alignSelf` centres it.
 */
const styles = StyleSheet.create({
  content: {
    width: '100%',
    alignSelf: 'center',
    gap: spacing.md,
    padding: spacing.md,
    paddingBottom: spacing.xl,
  },
});
