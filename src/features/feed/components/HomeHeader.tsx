/*
 * Draws the bar at the top of the home screen: a tappable title, the messages button, the
 * notifications button with its count, and help. Each press pushes a route; the component keeps no
 * state of its own, so the parent decides through `unseen` and `unread` what is marked as new. The
 * count has two forms: with `unseen` at 12 the badge reads "9+" while assistive technology gets
 * "12", and at 0 both are left out.
 */
import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useScannerAccessGate } from '#/features/billing/scanner-access';
import { IconButton } from '#/ui/IconButton';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { minTouchTarget, radius, spacing, webContentMaxWidth } from '#/ui/tokens';
import { MessagesButton } from './MessagesButton';

/** The app's name, and the ways to messages, notifications and help. */
export function HomeHeader({ unseen = 0, unread }: { unseen?: number; unread: boolean }) {
  const colors = useColors();
  const insets = useSafeAreaInsets();
  // The first namespace serves keys without a prefix, such as `main.title`; the other two need
  // `billing:` or `support:` in front.
  const { t } = useTranslation(['feed', 'billing', 'support']);
  // `access` only changes the title's colour here. `pageId` goes along to the subscription screen,
  // and is left out of the params when there is none.
  const { access, pageId } = useScannerAccessGate();
  return (
    <View style={[styles.bar, { paddingTop: insets.top + spacing.sm }]}>
      <View style={styles.row}>
        <View role="heading" aria-level={1} aria-label={t('main.title')} style={styles.fill}>
          <Tap
            aria-label={t('billing:subscription.topBarTitle')}
            onPress={() =>
              router.push({
                pathname: '/(app)/(billing)/subscription',
                params: pageId ? { pageId } : {},
              })
            }
            style={styles.title}
          >
            <Txt
              size="xl"
              weight="bold"
              numberOfLines={1}
              color={access ? 'primary' : 'textPrimary'}
            >
              {t('main.title')}
            </Txt>
          </Tap>
        </View>
        <MessagesButton unread={unread} />
        <View>
          <IconButton
            icon="notifications-outline"
            label={t('main.notifications')}
            accessibilityValue={unseen > 0 ? { text: String(unseen) } : undefined}
            onPress={() => router.push('/(app)/(notifications)/notifications')}
          />
          {unseen > 0 && (
            <View style={[styles.badge, { backgroundColor: colors.danger }]}>
              <Txt size="xs" weight="bold" color="primaryContrast" allowFontScaling={false}>
                {unseen > 9 ? '9+' : unseen}
              </Txt>
            </View>
          )}
        </View>
        <IconButton
          icon="help-circle-outline"
          label={t('support:home.title')}
          onPress={() => router.push('/(app)/(support)/support')}
        />
      </View>
    </View>
  );
}

/**
 * The badge lies over the button without taking room in the row, and lets presses through to it.
 * Its minimum width equals its height, so one digit sits in a circle and "9+" may widen it.
 */
const styles = StyleSheet.create({
  bar: { alignItems: 'center', paddingHorizontal: spacing.md },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    width: '100%',
    maxWidth: webContentMaxWidth,
  },
  fill: { flex: 1 },
  // Not the empty strip beside it.
  title: {
    alignSelf: 'flex-start',
    maxWidth: '100%',
    minHeight: minTouchTarget,
    justifyContent: 'center',
  },
  badge: {
    position: 'absolute',
    top: 2,
    right: 0,
    minWidth: 20,
    height: 20,
    paddingHorizontal: spacing.xs,
    borderRadius: radius.full,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
});
