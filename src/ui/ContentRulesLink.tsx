/*
 * Draws a pressable card with an icon, two lines of words and a chevron, and pushes the content
 * rules screen onto the router's stack when pressed. The words come from the `support`
 * translations and the tints from the theme, so the card needs no props. The route is exported, so
 * that other code can open the same screen without repeating the path.
 */
import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Icon } from './Icon';
import { Tap } from './Tap';
import { Txt } from './Txt';
import { useColors } from './theme';
import { iconSize, minTouchTarget, radius, spacing } from './tokens';

/**
 * Expo Router leaves segments in parentheses out of the URL, but the folders must still exist
 * under these names for the push to resolve.
 */
export const CONTENT_RULES_ROUTE = '/(app)/(support)/content-rules';

/** A card that opens the rules on what may be sold and posted. */
export function ContentRulesLink() {
  const colors = useColors();
  const { t } = useTranslation('support');
  const title = t('contentRules.link.title');
  // Used twice: as the visible second line and as the accessibility hint, so both stay in step.
  const subtitle = t('contentRules.link.subtitle');
  return (
    <Tap
      aria-label={title}
      accessibilityHint={subtitle}
      onPress={() => router.push(CONTENT_RULES_ROUTE)}
      style={[
        styles.card,
        { borderColor: colors.primaryTintBorder, backgroundColor: colors.primaryTint },
      ]}
    >
      <View style={[styles.icon, { backgroundColor: colors.background }]}>
        <Icon name="shield-checkmark-outline" size={iconSize.md} color={colors.primary} />
      </View>
      <View style={styles.words}>
        <Txt size="sm" weight="bold">
          {title}
        </Txt>
        <Txt size="xs" color="textSecondary">
          {subtitle}
        </Txt>
      </View>
      <Icon name="chevron-forward" size={iconSize.sm} color={colors.primary} />
    </Tap>
  );
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: minTouchTarget,
    padding: spacing.sm,
    borderWidth: 1,
    borderRadius: radius.md,
  },
  icon: {
    width: 36,
    height: 36,
    borderRadius: 18,
    alignItems: 'center',
    justifyContent: 'center',
  },
  words: { flex: 1 },
});
