import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useFirstTexts } from '#/i18n/first-texts';
import { Icon } from './Icon';
import { Path, Svg } from './Svg';
import { useColors } from './theme';
import { iconSize, radius } from './tokens';

// Eight round lobes about the centre, from notch to notch.
const notches = Array.from({ length: 8 }, (_, i) => {
  const angle = (Math.PI / 4) * (i + 0.5);
  return `${Math.round(512 + 357 * Math.cos(angle))} ${Math.round(512 + 357 * Math.sin(angle))}`;
});
const SEAL = `M${notches[7]}${notches.map((notch) => `A140 140 0 0 1 ${notch}`).join('')}z`;
const TICK = 'M365 530L469 639L671 404';

/** The seal after the name of a premium account or Page. */
export function PremiumBadge({
  size = iconSize.badge,
  style,
}: {
  size?: number;
  style?: StyleProp<ViewStyle>;
}) {
  const { t } = useFirstTexts('common');
  return (
    <View role="img" aria-label={t('premiumBadge.label')} style={[styles.badge, style]}>
      <Svg width={size} height={size} viewBox="0 0 1024 1024">
        <Path d={SEAL} fill="#c8447a" />
        <Path
          d={TICK}
          fill="none"
          stroke="#fff"
          strokeWidth={64}
          strokeLinecap="round"
          strokeLinejoin="round"
        />
      </Svg>
    </View>
  );
}

/** The shield after the name of a verified account or Page. */
export function VerifiedBadge({ size = iconSize.sm, color }: { size?: number; color?: string }) {
  const colors = useColors();
  const { t } = useFirstTexts('pages');
  return (
    <View role="img" aria-label={t('myProfile.verifiedLabel')} style={styles.badge}>
      <Icon name="shield-checkmark" size={size} color={color ?? colors.primary} />
    </View>
  );
}

/** The same shield over the lower right corner of a large avatar, inside the avatar's box. */
export function AvatarVerifiedBadge({ avatarBoxSize }: { avatarBoxSize: number }) {
  const colors = useColors();
  const { t } = useFirstTexts('pages');
  const diameter = Math.round(avatarBoxSize * 0.32);
  const corner = avatarBoxSize - diameter;
  return (
    <View
      accessible
      role="img"
      aria-label={t('myProfile.verifiedLabel')}
      style={[
        styles.corner,
        {
          left: corner,
          top: corner,
          width: diameter,
          height: diameter,
          backgroundColor: colors.background,
        },
      ]}
    >
      <Icon name="shield-checkmark" size={Math.round(diameter * 0.78)} color={colors.primary} />
    </View>
  );
}

const styles = StyleSheet.create({
  badge: { flexShrink: 0 },
  corner: {
    position: 'absolute',
    pointerEvents: 'none',
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.full,
  },
});
