import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { RefreshControl, ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { errorText } from '#/core/errors';
import { PullToRefresh } from '#/ui/PullToRefresh';
import { RoundButton } from '#/ui/RoundButton';
import { useColors } from '#/ui/theme';
import { showToast } from '#/ui/toast';
import { minTouchTarget, spacing, webContentMaxWidth } from '#/ui/tokens';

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
  /** More buttons over the content. */
  floating?: ReactNode;
  children: ReactNode;
}) {
  const colors = useColors();
  const insets = useSafeAreaInsets();
  const { width } = useWindowDimensions();
  const margin = Math.max(0, (width - webContentMaxWidth) / 2);
  const { t } = useTranslation('common');
  const [refreshing, setRefreshing] = useState(false);
  const refresh = async () => {
    setRefreshing(true);
    await onRefresh().catch((error) => showToast(errorText(error), 'danger'));
    setRefreshing(false);
  };
  return (
    <View style={[styles.fill, { backgroundColor: colors.background }]}>
      <PullToRefresh onRefresh={refresh} refreshing={refreshing}>
        <ScrollView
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
      {/* Over the column, however wide the window is. */}
      <View style={[styles.floating, { left: margin, right: margin }]}>
        <RoundButton
          icon="arrow-back"
          label={t('back')}
          onPress={onBack}
          style={{ top: insets.top + spacing.xs, left: spacing.md }}
        />
        {floating}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  floating: { position: 'absolute', top: 0, bottom: 0, pointerEvents: 'box-none' },
  page: { width: '100%', maxWidth: webContentMaxWidth, alignSelf: 'center' },
});
