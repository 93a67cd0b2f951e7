/*
 * Draws the round button that floats over the feed and opens the screen for a new post. The parent
 * sets its distance from the right edge and holds a ref to the wrapper, which
 * `collapsable={false}` keeps as a real native view on Android.
 */
import { router } from 'expo-router';
import type { Ref } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Icon } from '#/ui/Icon';
import { Tap } from '#/ui/Tap';
import { useColors } from '#/ui/theme';
import { cardShadow, iconSize, radius, spacing } from '#/ui/tokens';

/**
 * Both width and height of the button, exported so that layouts round it can reckon with the same
 * number.
 */
export const PUBLISH_SIZE = 56;

/** Floats over the end of the cards, which keep their own buttons out of its way. */
export function PublishButton({ right, ref }: { right: number; ref: Ref<View> }) {
  const colors = useColors();
  const { t } = useTranslation('feed');
  return (
    <View ref={ref} collapsable={false} style={[styles.place, { right }]}>
      <Tap
        aria-label={t('main.publish')}
        onPress={() => router.push('/(app)/(create)/post')}
        style={[styles.button, cardShadow, { backgroundColor: colors.primary }]}
      >
        <Icon name="add" size={iconSize.xl} color={colors.primaryContrast} />
      </Tap>
    </View>
  );
}

const styles = StyleSheet.create({
  place: { position: 'absolute', bottom: spacing.md, borderRadius: radius.full },
  button: {
    width: PUBLISH_SIZE,
    height: PUBLISH_SIZE,
    borderRadius: radius.full,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
