/*
 * Lists the places of the console that the staff member may open, and takes them there. The
 * sections of the navigation are filtered by rights on each render, and a press runs `onLeave`
 * before it navigates. The layout events of the active item and of its section give two offsets,
 * whose sum tells ScrollableNav where to open while no scroll offset is known yet.
 */
import { type Href, router, usePathname } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { useStaffRights } from '../roles';
import { NavItemButton } from './NavItemButton';
import { ADMIN_NAV_SECTIONS, type NavItem, type NavKey } from './nav';
import { useQueueDot } from './queue-dot';
import { ScrollableNav } from './ScrollableNav';

const CONSOLE_NAME = 'Dedevav';

/** The router tells its address without the names of groups. */
const pathOf = (href: string) => href.replace(/\/\([^)]+\)/g, '');

/** Where staff can go, beside the content or in its place. */
export function Sidebar({ activeKey, onLeave }: { activeKey?: NavKey; onLeave: () => void }) {
  const { t } = useTranslation(['admin', 'screens']);
  const path = usePathname();
  const hasNewCases = useQueueDot();
  const may = useStaffRights();
  // Items without a permission pass for everyone. Sections left empty are dropped, so no heading
  // stands alone: without PERM-BROADCASTS the `notifications` section goes, while `platform` stays
  // because `roles` asks for no permission.
  const sections = ADMIN_NAV_SECTIONS.map((section) => ({
    ...section,
    items: Object.entries<NavItem>(section.items).filter(
      ([, [, , , permission]]) => !permission || may(permission),
    ),
  })).filter(({ items }) => items.length > 0);
  // Of the active item: where its section begins, and how far down in it the item is.
  const [place, setPlace] = useState<{ section?: number; item?: number }>({});
  const open = (href: Extract<Href, string>) => {
    onLeave();
    // For `/(admin)/dashboard` the compared path is `/dashboard`. Where that screen is already
    // shown, a press only runs `onLeave` and pushes no second copy of it.
    if (pathOf(href) !== path) router.push(href);
  };
  return (
    <View role="navigation" style={styles.fill}>
      <View style={styles.brand}>
        <Txt size="lg" weight="bold">
          {CONSOLE_NAME}
        </Txt>
        <Txt size="xs" color="textSecondary">
          {t('screens:SCREEN-178.breadcrumb')}
        </Txt>
      </View>
      <ScrollableNav
        place={
          place.section === undefined || place.item === undefined
            ? undefined
            : place.section + place.item
        }
      >
        {sections.map((section) => (
          <View
            key={section.key}
            style={styles.section}
            onLayout={({ nativeEvent }) => {
              if (!section.items.some(([key]) => key === activeKey)) return;
              // Section and item may report in either order, so each merges its half into what is
              // known.
              setPlace((known) => ({ ...known, section: nativeEvent.layout.y }));
            }}
          >
            {'headed' in section && (
              <Txt size="xs" weight="bold" color="textSecondary" style={styles.heading}>
                {t(`adminNav.sections.${section.key}`)}
              </Txt>
            )}
            {section.items.map(([key, [label, href, icon]]) => (
              <View
                key={key}
                onLayout={({ nativeEvent }) => {
                  if (key !== activeKey) return;
                  // This `y` counts from the top of the section. With the section at 600 and the
                  // item 100 down in it, the place is 700; in a list 600 high that is past 480, so
                  // the menu opens at 700 - 300 = 400.
                  setPlace((known) => ({ ...known, item: nativeEvent.layout.y }));
                }}
              >
                <NavItemButton
                  label={t(`screens:${label}`)}
                  icon={icon}
                  active={key === activeKey}
                  showDot={key === 'moderationQueue' && hasNewCases}
                  onPress={() => open(href)}
                />
              </View>
            ))}
          </View>
        ))}
      </ScrollableNav>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  brand: { paddingHorizontal: spacing.md, paddingTop: spacing.md, paddingBottom: spacing.sm },
  section: { gap: 2 },
  heading: { paddingHorizontal: spacing.sm, paddingBottom: spacing.xs, textTransform: 'uppercase' },
});
