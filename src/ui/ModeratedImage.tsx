/*
 * Picks one of three views by the decisions of moderation: a placeholder without the picture, a
 * blurred picture under a veil, or the plain picture. "MASK" is tested first, so it wins over
 * "BLUR", and nothing in here lifts it. A blurred picture turns into the plain one when its reveal
 * button stores the address in state. The masked and the plain view go through `Box`, which can be
 * pressed only if there is an `onPress`.
 */
import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { CachedImage } from './CachedImage';
import { Icon } from './Icon';
import { onDark } from './palette';
import { Tap } from './Tap';
import { Txt } from './Txt';
import { useColors } from './theme';
import { iconSize, minTouchTarget, radius, spacing } from './tokens';

export interface ModeratedImageProps {
  /** The picture's address, if it is known yet. */
  uri?: string | null;
  /** The decisions of moderation; "MASK" and "BLUR" hide the picture. */
  actions?: readonly string[];
  style?: StyleProp<ViewStyle>;
  resizeMode?: 'cover' | 'contain';
  accessibilityLabel?: string;
  /**
   * Not called from the blurred view, where the button only reveals the picture. Once that is
   * done, a press on the plain picture gets here.
   */
  onPress?: () => void;
  /** Too small for words: a blurred one has the button that reveals it only if it can be pressed. */
  thumbnail?: boolean;
  /** On the dark background of the photo viewer. */
  fullScreen?: boolean;
  /** As of `CachedImage`. */
  inMemory?: boolean;
}

/** A picture that moderation may have hidden, or put behind a warning. */
export function ModeratedImage({
  uri,
  actions = [],
  style,
  resizeMode,
  accessibilityLabel,
  onPress,
  thumbnail = false,
  fullScreen = false,
  inMemory,
}: ModeratedImageProps) {
  const colors = useColors();
  const { t } = useTranslation('common');
  // Holds an address and not a flag, so that a reveal counts for one picture. After A was
  // revealed, a change of `uri` to B makes the two differ, and B starts blurred. It starts as
  // `undefined`, which equals a `uri` that is left out: that case goes on to the plain view with
  // no source, and the blur sets in when an address arrives.
  const [revealedUri, setRevealedUri] = useState<string | null>();

  // Returns before `source` is built, so the address of a masked picture is not handed to
  // `CachedImage`.
  if (actions.includes('MASK')) {
    return (
      <Box
        label={accessibilityLabel}
        onPress={onPress}
        style={[styles.masked, { backgroundColor: fullScreen ? undefined : colors.surface }, style]}
      >
        <Icon
          name="eye-off"
          size={iconSize.lg}
          color={fullScreen ? onDark : colors.textSecondary}
        />
        {!thumbnail && (
          <Txt
            size="sm"
            color="textSecondary"
            center
            style={[styles.maskedText, fullScreen && styles.onPicture]}
          >
            {t('moderatedImage.maskedLabel')}
          </Txt>
        )}
      </Box>
    );
  }

  const source = uri ? { uri } : null;
  // A recycled list reuses this element for another picture, which has to be hidden again.
  if (actions.includes('BLUR') && revealedUri !== uri) {
    // The background stands after `style`, so the caller's can't replace it: it shows through the
    // picture, which is drawn at an opacity of 0.7. `accessibilityLabel` is not used in this view,
    // and the picture is hidden from screen readers.
    return (
      <View style={[styles.clip, style, { backgroundColor: colors.viewerBackground }]}>
        <CachedImage
          aria-hidden
          source={source}
          resizeMode={resizeMode}
          inMemory={inMemory}
          blurRadius={40}
          style={[StyleSheet.absoluteFill, styles.blurred]}
        />
        <View style={styles.veil}>
          <Icon name="alert-circle-outline" size={iconSize.lg} color={onDark} />
          {!thumbnail && (
            <Txt size="sm" weight="bold" center style={styles.onPicture}>
              {t('moderatedImage.sensitiveLabel')}
            </Txt>
          )}
          {(!thumbnail || onPress) && (
            <Tap
              aria-label={t('moderatedImage.revealButton')}
              onPress={() => setRevealedUri(uri)}
              style={styles.target}
            >
              <View style={[styles.reveal, thumbnail && styles.smallReveal]}>
                <Txt size="xs" weight="semibold" center style={styles.onPicture}>
                  {t('moderatedImage.revealButton')}
                </Txt>
              </View>
            </Tap>
          )}
        </View>
      </View>
    );
  }

  // With an `onPress`, the `Tap` in `Box` carries the label, and the picture is not `accessible`,
  // or it would be a second stop of the same name inside the button.
  return (
    <Box label={accessibilityLabel} onPress={onPress} style={[styles.clip, style]}>
      <CachedImage
        source={source}
        resizeMode={resizeMode}
        inMemory={inMemory}
        accessible={!onPress}
        accessibilityLabel={accessibilityLabel}
        style={StyleSheet.absoluteFill}
      />
    </Box>
  );
}

/**
 * Uses `label` only when it can be pressed. A plain `View` drops it, which is why the picture
 * inside is given the label as well.
 */
function Box({
  label,
  onPress,
  style,
  children,
}: {
  label?: string;
  onPress?: () => void;
  style: StyleProp<ViewStyle>;
  children: ReactNode;
}) {
  if (!onPress) return <View style={style}>{children}</View>;
  return (
    <Tap aria-label={label} onPress={onPress} style={style}>
      {children}
    </Tap>
  );
}

/**
 * `reveal` is drawn lower than `minTouchTarget`; the `target` around it is what keeps the full
 * height pressable.
 */
const styles = StyleSheet.create({
  clip: { overflow: 'hidden' },
  masked: {
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.xs,
    borderRadius: radius.md,
  },
  maskedText: { paddingHorizontal: spacing.sm },
  blurred: { opacity: 0.7 },
  veil: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.xs,
    backgroundColor: 'rgba(0, 0, 0, 0.35)',
  },
  onPicture: { color: onDark },
  target: { minHeight: minTouchTarget, justifyContent: 'center' },
  reveal: {
    minHeight: minTouchTarget - spacing.md,
    justifyContent: 'center',
    paddingHorizontal: 12,
    borderWidth: 1,
    borderColor: onDark,
    borderRadius: radius.full,
    backgroundColor: 'rgba(255, 255, 255, 0.25)',
  },
  // Its words take two lines.
  smallReveal: {
    marginHorizontal: spacing.xs,
    paddingHorizontal: spacing.xs,
    borderRadius: radius.md,
  },
});
