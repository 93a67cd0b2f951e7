import { type ReactNode, useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import {
  Animated,
  type DimensionValue,
  Easing,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { Card } from './Card';
import { nativeDriver, useReducedMotion } from './motion';
import { useColors } from './theme';
import { radius, spacing } from './tokens';

const FULL = 0.7;
// All skeletons share one animation, so that they pulse together.
const breath = new Animated.Value(FULL);
const breathe = (toValue: number) =>
  Animated.timing(breath, {
    toValue,
    duration: 800,
    easing: Easing.inOut(Easing.quad),
    useNativeDriver: nativeDriver,
  });
let shown = 0;
let breathing: Animated.CompositeAnimation | undefined;

function beginBreath() {
  if (shown++ === 0) {
    breathing = Animated.loop(Animated.sequence([breathe(0.35), breathe(FULL)]));
    breathing.start();
  }
  return endBreath;
}

function endBreath() {
  if (--shown > 0) return;
  breathing?.stop();
  breath.setValue(FULL);
}

function useBreath() {
  const still = useReducedMotion();
  useEffect(() => (still ? undefined : beginBreath()), [still]);
}

/** A grey shape in place of a text or picture that is loading. */
export function Skeleton({
  width = '100%',
  height = 14,
  round = radius.sm,
  style,
}: {
  width?: DimensionValue;
  height?: DimensionValue;
  round?: number;
  style?: StyleProp<ViewStyle>;
}) {
  const colors = useColors();
  useBreath();
  return (
    <Animated.View
      aria-hidden
      style={[
        { width, height, borderRadius: round, backgroundColor: colors.border, opacity: breath },
        style,
      ]}
    />
  );
}

/** Around skeletons: tells screen readers that something is loading. */
export function SkeletonArea({
  style,
  children,
}: {
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}) {
  const { t } = useTranslation('common');
  return (
    <View role="status" aria-label={t('loading')} style={style}>
      {children}
    </View>
  );
}

/** The skeleton of a row with an avatar, or with the photo of a thing. */
export function RowSkeleton({ photo }: { photo?: boolean }) {
  return (
    <View style={styles.row}>
      <Skeleton width={44} height={44} round={photo ? radius.md : radius.full} />
      <View style={styles.words}>
        <Skeleton width="45%" />
        <Skeleton width="70%" height={12} />
      </View>
    </View>
  );
}

/** The skeleton of a post. */
export function PostSkeleton() {
  return (
    <View style={styles.post}>
      <Card style={styles.card}>
        <RowSkeleton />
        <Skeleton width="90%" />
        <Skeleton width="60%" />
        <Skeleton height="auto" round={radius.md} style={styles.picture} />
      </Card>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 64 },
  words: { flex: 1, gap: spacing.sm },
  post: { paddingBottom: spacing.md },
  card: { gap: 12 },
  picture: { aspectRatio: 1 },
});
