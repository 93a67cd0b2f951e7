/*
 * Lays out a full-height screen in two layers: a page that scrolls and buttons that stay over it.
 * The children move inside the ScrollView, while the strip and the button layer are its siblings
 * and so stay where they are. One refreshing flag is shared by PullToRefresh and the native
 * RefreshControl, and both start the same refresh. The cover's height goes into useTopStrip, which
 * gives back the props that the ScrollView needs and the top edge for the buttons.
 */
import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { RefreshControl, ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { errorText } from '#/core/errors';
import { PullToRefresh } from '#/ui/PullToRefresh';
import { RoundButton } from '#/ui/RoundButton';
import { useColors } from '#/ui/theme';
import { showToast } from '#/ui/toast';
import { minTouchTarget, spacing, webContentMaxWidth } from '#/ui/tokens';
import { useTopStrip } from '#/ui/top-strip';
import { profileTopStyles } from '../photos/ProfileTop';

/** The screen of a person or Page: it scrolls with its cover, under buttons that stay. */
export function ProfileFrame({
  onBack,
  onRefresh,
  floating,
  children,
}: {
  onBack: () => void;
  /** Reads all that is shown again, and throws what went wrong. */
  onRefresh: () => Promise<unknown>;
  /** More buttons over the content, placed by the edges of its column. */
  floating?: ReactNode;
  children: ReactNode;
}) {
  const colors = useColors();
  const insets = useSafeAreaInsets();
  const { t } = useTranslation('common');
  const { top, strip, scrolling } = useTopStrip(profileTopStyles.cover.height);
  const [refreshing, setRefreshing] = useState(false);
  // A rejected onRefresh turns into a toast before the await ends, so the flag is cleared after a
  // failure as well as after a success. Without the catch, the spinner would stay on when a read
  // fails.
  const refresh = async () => {
    setRefreshing(true);
    await onRefresh().catch((error) => showToast(errorText(error), 'danger'));
    setRefreshing(false);
  };
  return (
    <View role="main" style={[styles.fill, { backgroundColor: colors.background }]}>
      <PullToRefresh onRefresh={refresh} refreshing={refreshing}>
        <ScrollView
          {...scrolling}
          contentContainerStyle={[
            styles.page,
            // Keeps the last post clear of the floating buttons.
            { paddingBottom: insets.bottom + spacing.xxl + minTouchTarget },
          ]}
          refreshControl={
            <RefreshControl
              refreshing={refreshing}
              onRefresh={refresh}
              tintColor={colors.primary}
              colors={[colors.primary]}
              progressBackgroundColor={colors.surface}
            />
          }
        >
          {children}
        </ScrollView>
      </PullToRefresh>
      {strip}
      <View style={[styles.floating, { top, bottom: insets.bottom + spacing.lg }]}>
        <RoundButton
          icon="arrow-back"
          label={t('back')}
          onPress={onBack}
          style={{ top: 0, left: spacing.md }}
        />
        {floating}
      </View>
    </View>
  );
}

/**
 * With box-none the layer itself takes no touches, so the page can still be scrolled and pressed
 * between the buttons. The layer has the same greatest width as the page and is centred like it,
 * which keeps the buttons at the column's edges in a wide window.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  floating: {
    position: 'absolute',
    left: 0,
    right: 0,
    maxWidth: webContentMaxWidth,
    marginHorizontal: 'auto',
    pointerEvents: 'box-none',
  },
  page: { width: '100%', maxWidth: webContentMaxWidth, alignSelf: 'center' },
});
