/*
 * Draws the product scan preview, which runs from framing through scanning to a verdict. Both
 * exported scenes render the same `ScanScene` and differ only in the `Verdict` they hand it:
 * picture, colour, icon, texts and the way the icon rocks. All timing comes from the `scan`
 * tracks, which cross-fade three stacked layers inside one `Stage`. To change when something
 * happens, edit the script; to change where it sits, edit the styles here.
 */
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { useFirstTexts } from '#/i18n/first-texts';
import { CachedImage } from '#/ui/CachedImage';
import { Icon, type IconName } from '#/ui/Icon';
import { useColors } from '#/ui/theme';
import { radius, spacing, typography } from '#/ui/tokens';
import { MiniText } from './mini';
import { pictures } from './pictures';
import { Actor, Stage } from './Stage';
import { SCAN_PERIOD, scan, wobble } from './scan-script';
import type { Track } from './track';

interface ScanSceneProps {
  /**
   * While false, the scene renders nothing and its stage is unmounted, so the play begins from the
   * start once it turns true.
   */
  active: boolean;
  /**
   * Left out, it reaches `ScanScene` as undefined and falls to the default there, which is true.
   */
  loop?: boolean;
}

/**
 * Holds keys rather than finished values: `color` is looked up in the theme, and `title` and
 * `line` in the translations, when the scene renders.
 */
interface Verdict {
  picture: number;
  color: 'danger' | 'success';
  icon: IconName;
  title: 'resultTitle' | 'resultTitlePositive';
  line: 'resultSubtitle' | 'resultSubtitlePositive';
  /**
   * Built once with the constants below, so the track keeps its identity between renders and the
   * web stage does not remake its animation.
   */
  wobble: Track;
}

/**
 * The icon starts upright at 4800 and reaches -14 degrees at 4870, 14 at 5000, -8.4 at 5110, 5.6
 * at 5210 and 0 at 5300. The last step must be 0, or the icon would stay tilted for the rest of
 * the play.
 */
const notAuthentic: Verdict = {
  picture: pictures.counterfeit,
  color: 'danger',
  icon: 'warning',
  title: 'resultTitle',
  line: 'resultSubtitle',
  wobble: wobble([-14, 70], [14, 130], [-8.4, 110], [5.6, 100], [0, 90]),
};

/**
 * A gentler rocking than the warning's: 7 degrees at 4910, -3.5 at 5020 and upright again at 5130.
 */
const authentic: Verdict = {
  picture: pictures.genuineProduct,
  color: 'success',
  icon: 'checkmark-circle',
  title: 'resultTitlePositive',
  line: 'resultSubtitlePositive',
  wobble: wobble([7, 110], [-3.5, 110], [0, 110]),
};

/** A scan that ends in the warning that a product is not authentic. */
export const AnimationDev002Scene = ({ active, loop }: ScanSceneProps) =>
  active ? <ScanScene verdict={notAuthentic} loop={loop} /> : null;

/** A scan that finds a product authentic. */
export const AnimationDev003Scene = ({ active, loop }: ScanSceneProps) =>
  active ? <ScanScene verdict={authentic} loop={loop} /> : null;

/**
 * The three layers fill the same space and stay mounted throughout; opacity alone decides which is
 * seen. Capture fades out from 1650 to 1950 while scanning fades in from 1800 to 2100, and
 * scanning fades out from 4650 to 4950 while the verdict fades in from 4800 to 5100.
 */
function ScanScene({ verdict, loop = true }: { verdict: Verdict; loop?: boolean }) {
  const colors = useColors();
  const { t } = useFirstTexts('preview', { keyPrefix: 'productScan' });
  // One colour for the flash, the tint over the thumbnail, the ring, the icon and the title, so
  // that they cannot disagree.
  const color = colors[verdict.color];
  // The same element is placed in all three layers, and each place mounts an image of its own.
  const photo = <CachedImage source={verdict.picture} style={styles.fill} />;
  // Used in both the capture and the scanning layer, so the label stays up while one gives way to
  // the other. Its own opacity multiplies with that of the layer around it.
  const caption = (
    <Actor opacity={scan.caption} style={[styles.caption, { backgroundColor: colors.surface }]}>
      <MiniText size="sublabel" bold color="textSecondary">
        {t('verifyingLabel')}
      </MiniText>
    </Actor>
  );

  // At 7500 the first two layers are at 0, while the verdict, its icon, title and line have
  // reached their full values. A viewer with reduced motion therefore sees the outcome; keep
  // `still` between 5700, when the icon settles, and 8200, when the verdict starts to fade.
  return (
    <Stage period={SCAN_PERIOD} loop={loop} still={7500}>
      <Actor opacity={scan.capture} style={styles.layer}>
        {caption}
        <View style={styles.viewfinder}>
          <View style={styles.frame}>
            {photo}
            <Actor
              opacity={scan.captureFlash}
              style={[styles.fill, { backgroundColor: colors.captureFlash }]}
            />
          </View>
          <Actor scale={scan.brackets} style={styles.fill}>
            <Brackets color={colors.textSecondary} />
          </Actor>
        </View>
        <View style={styles.below}>
          <Actor
            scale={scan.shutter}
            style={[styles.shutter, { borderColor: colors.textSecondary }]}
          >
            <View style={[styles.shutterDisc, { backgroundColor: colors.textSecondary }]} />
          </Actor>
        </View>
      </Actor>

      <Actor opacity={scan.scanning} style={styles.layer}>
        {caption}
        <View style={styles.frame}>
          {photo}
          <Brackets color={colors.primary} />
          <Actor translateY={scan.sweep} style={styles.sweep}>
            <View style={[styles.sweepGlow, { backgroundColor: colors.primary }]} />
            <View style={[styles.sweepLine, { backgroundColor: colors.primary }]} />
          </Actor>
        </View>
        <View style={styles.below}>
          <MiniText bold>{t('scanningText')}</MiniText>
          <View style={[styles.progress, { backgroundColor: colors.surface }]}>
            <Actor
              scaleX={scan.progress}
              style={[styles.progressFill, { backgroundColor: colors.primary }]}
            />
          </View>
        </View>
      </Actor>

      <Actor opacity={scan.verdict} style={[styles.layer, styles.verdict]}>
        <Actor opacity={scan.verdictFlash} style={[styles.flash, { backgroundColor: color }]} />
        <View style={styles.thumbnail}>
          {photo}
          <View style={[styles.fill, styles.tint, { backgroundColor: color }]} />
        </View>
        <View style={styles.judgement}>
          <View style={styles.seal}>
            <Actor
              opacity={scan.ringOpacity}
              scale={scan.ringScale}
              style={[styles.ring, { backgroundColor: color }]}
            />
            <Actor scale={scan.icon} rotate={verdict.wobble}>
              <Icon name={verdict.icon} size={56} color={color} />
            </Actor>
          </View>
          <Actor opacity={scan.title} translateY={scan.titleRise}>
            <MiniText numberOfLines={2} style={[styles.title, { color }]}>
              {t(verdict.title)}
            </MiniText>
          </Actor>
          <Actor opacity={scan.line}>
            <MiniText style={styles.line}>{t(verdict.line)}</MiniText>
          </Actor>
        </View>
      </Actor>
    </Stage>
  );
}

/**
 * Each corner sets borders on its two outer sides only, which makes an L shape out of a plain
 * square view.
 */
const corners = {
  topLeft: { top: spacing.xs, left: spacing.xs, borderTopWidth: 3, borderLeftWidth: 3 },
  topRight: { top: spacing.xs, right: spacing.xs, borderTopWidth: 3, borderRightWidth: 3 },
  bottomLeft: { bottom: spacing.xs, left: spacing.xs, borderBottomWidth: 3, borderLeftWidth: 3 },
  bottomRight: { bottom: spacing.xs, right: spacing.xs, borderBottomWidth: 3, borderRightWidth: 3 },
} satisfies Record<string, ViewStyle>;

/**
 * The brackets are placed absolutely, so they settle in the corners of whatever encloses them: the
 * pulsing actor while capturing, the picture frame while scanning.
 */
const Brackets = ({ color }: { color: string }) =>
  (['topLeft', 'topRight', 'bottomLeft', 'bottomRight'] as const).map((corner) => (
    <CornerBracket key={corner} corner={corner} color={color} />
  ));

export function CornerBracket({ corner, color }: { corner: keyof typeof corners; color: string }) {
  return <View style={[styles.bracket, corners[corner], { borderColor: color }]} />;
}

/**
 * Several sizes depend on each other. Capture and scanning both have a frame 210 high and a
 * `below` 44 high, so the picture stays in place during their cross-fade. The frame's height also
 * bounds the sweep distance in the script. `progressFill` has its origin at the left, so that
 * `scaleX` fills the bar from that edge and not from the middle.
 */
const styles = StyleSheet.create({
  fill: StyleSheet.absoluteFill,
  layer: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    padding: 12,
    gap: 12,
  },
  caption: {
    alignSelf: 'flex-start',
    paddingHorizontal: 10,
    paddingVertical: 5,
    borderRadius: radius.full,
  },
  frame: { width: '100%', height: 210, borderRadius: radius.md, overflow: 'hidden' },
  // The pulsing corners reach beyond the picture.
  viewfinder: { width: '100%' },
  below: {
    width: '100%',
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
  },
  bracket: { position: 'absolute', width: 22, height: 22 },
  shutter: {
    width: 44,
    height: 44,
    borderWidth: 3,
    borderRadius: radius.full,
    alignItems: 'center',
    justifyContent: 'center',
  },
  shutterDisc: { width: 30, height: 30, borderRadius: radius.full },
  sweep: { position: 'absolute', top: 0, left: 0, right: 0 },
  sweepLine: { height: 3 },
  sweepGlow: { position: 'absolute', left: 0, right: 0, height: 26, opacity: 0.18 },
  progress: { width: '100%', height: 5, borderRadius: radius.full, overflow: 'hidden' },
  progressFill: { width: '100%', height: 5, transformOrigin: 'left' },
  // Reaches the edges of a card that is wider than the scene.
  flash: { ...StyleSheet.absoluteFill, left: -500, right: -500 },
  verdict: { justifyContent: 'flex-start' },
  thumbnail: { width: '100%', height: 84, borderRadius: radius.md, overflow: 'hidden' },
  tint: { opacity: 0.35 },
  judgement: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 6 },
  seal: { width: 96, height: 96, alignItems: 'center', justifyContent: 'center' },
  ring: { position: 'absolute', width: 88, height: 88, borderRadius: radius.full },
  title: {
    fontSize: typography.size.xl,
    lineHeight: 30,
    fontWeight: '800',
    letterSpacing: 0.3,
    textAlign: 'center',
  },
  line: { fontWeight: '600', textAlign: 'center' },
});
