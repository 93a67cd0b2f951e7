import { useIsFocused } from 'expo-router';
import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Modal, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { IconButton } from '#/ui/IconButton';
import { KeyboardAvoidingScreen } from '#/ui/KeyboardAvoidingScreen';
import { layerModal, useCloseOnBrowserBack } from '#/ui/layers';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { spacing } from '#/ui/tokens';
import { AdminBackButton } from '../kit/AdminBackButton';
import { WithRight } from '../kit/WithRight';
import type { Permission } from '../roles';
import { type NavKey, PLACES } from './nav';
import { Sidebar } from './Sidebar';

/** The window width from which the sidebar stands beside the content. */
const DOCKED_FROM = 744;

interface Props {
  /** The item of the navigation that leads here. */
  activeKey?: NavKey;
  /** What it takes to see the content, where that differs from the item; null where the content says so itself. */
  permission?: Permission | null;
  title?: string;
  subtitle?: string;
  /** `toggle` leaves it to the person whether the sidebar stands beside the content. */
  sidebarMode?: 'permanent' | 'toggle';
  defaultOpen?: boolean;
  children: ReactNode;
}

/** The frame of the console's screens: where staff can go, the title, and the screen's own content. */
export function AdminSidebarShell({
  activeKey,
  permission = activeKey && PLACES[activeKey][3],
  title,
  subtitle,
  sidebarMode = 'permanent',
  defaultOpen = false,
  children,
}: Props) {
  const colors = useColors();
  const insets = useSafeAreaInsets();
  const { t } = useTranslation('common');
  const [isOpen, setOpen] = useState(defaultOpen);
  const isWide = useWindowDimensions().width >= DOCKED_FROM;
  const staysDocked = isWide && sidebarMode === 'permanent';
  const isVisible = staysDocked || isOpen;
  // On a phone it lies over the content, which stays as it is: nothing typed there is lost.
  const isFocused = useIsFocused();
  const isOver = isVisible && !isWide && isFocused;
  useCloseOnBrowserBack(isOver, () => setOpen(false));

  const menu = !staysDocked && (
    <IconButton
      icon={isVisible ? 'close' : 'menu-outline'}
      label={t('menu')}
      aria-expanded={isVisible}
      onPress={() => setOpen(!isOpen)}
    />
  );
  const bar = [styles.bar, { borderColor: colors.border, paddingTop: insets.top + spacing.sm }];
  const sidebar = <Sidebar activeKey={activeKey} onLeave={() => setOpen(false)} />;

  return (
    // The content comes first for the keyboard, which would else pass thirty places on each screen.
    <View aria-hidden={isOver} style={[styles.frame, { backgroundColor: colors.background }]}>
      <KeyboardAvoidingScreen style={styles.main}>
        <View style={bar}>
          {menu}
          <AdminBackButton style={styles.back} />
          {title && (
            <View style={styles.titles}>
              <Txt heading={1} size="xl" weight="bold" numberOfLines={2}>
                {title}
              </Txt>
              {subtitle && (
                <Txt size="sm" color="textSecondary">
                  {subtitle}
                </Txt>
              )}
            </View>
          )}
        </View>
        <View style={styles.fill}>
          <WithRight permission={permission ?? undefined}>{children}</WithRight>
        </View>
      </KeyboardAvoidingScreen>
      {isVisible && isWide && (
        <View
          style={[
            styles.docked,
            {
              backgroundColor: colors.surface,
              borderColor: colors.border,
              paddingTop: insets.top,
            },
          ]}
        >
          {sidebar}
        </View>
      )}
      {isOver && (
        <Modal {...layerModal} aria-label={t('menu')}>
          <View style={[styles.fill, { backgroundColor: colors.surface }]}>
            <View style={bar}>{menu}</View>
            {sidebar}
          </View>
        </Modal>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  frame: { flex: 1, flexDirection: 'row-reverse' },
  main: { minWidth: 0 },
  docked: { width: 264, borderRightWidth: 1 },
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: 60,
    paddingBottom: spacing.sm,
    paddingHorizontal: spacing.md,
    borderBottomWidth: 1,
  },
  back: { alignSelf: 'center', marginBottom: 0 },
  titles: { flex: 1, minWidth: 0 },
});
