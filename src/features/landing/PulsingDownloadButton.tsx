import {
  Easing,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { Icon } from '#/ui/Icon';
import { useReducedMotion } from '#/ui/motion';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { iconSize, radius } from '#/ui/tokens';
import { Actor, Stage } from './preview/Stage';
import { move, track } from './preview/track';

const HALO = 2400;
const BOB = 1600;

const swell = Easing.out(Easing.ease);
const halo = {
  opacity: track(0.45, move(0, HALO, 0, swell)),
  height: track(1, move(0, HALO, 1.5, swell)),
  // An actor's width follows its height; this is what is left of 1.18 when 1.5 is taken off.
  width: track(1, move(0, HALO, 1.18 / 1.5, swell)),
};
const bob = track(-1, move(0, BOB / 2, 3), move(BOB / 2, BOB / 2, -1));

/** A link to a download, with a halo that grows from behind it. */
export function PulsingDownloadButton({
  label,
  onPress,
  color,
  iconColor,
  buttonStyle,
  textStyle,
}: {
  label: string;
  onPress: () => void;
  color: string;
  iconColor: string;
  buttonStyle?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
}) {
  const still = useReducedMotion();
  const icon = <Icon name="download-outline" size={iconSize.lg} color={iconColor} />;
  return (
    <View style={styles.wrapper}>
      {!still && (
        <Stage period={HALO} loop still={HALO}>
          <Actor
            opacity={halo.opacity}
            scale={halo.height}
            scaleX={halo.width}
            style={[styles.halo, { backgroundColor: color }]}
          />
        </Stage>
      )}
      <Tap role="link" aria-label={label} onPress={onPress} style={buttonStyle}>
        {still ? (
          icon
        ) : (
          <Stage period={BOB} loop still={0}>
            <Actor translateY={bob}>{icon}</Actor>
          </Stage>
        )}
        <Txt style={textStyle}>{label}</Txt>
      </Tap>
    </View>
  );
}

const styles = StyleSheet.create({
  wrapper: { alignSelf: 'center' },
  halo: { ...StyleSheet.absoluteFill, borderRadius: radius.full, pointerEvents: 'none' },
});
