import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { CachedImage } from './CachedImage';
import { resolveImageUrl } from './media/stored-media';
import { hashStringToIndex, initialsOf } from './parts/initials';
import { Txt } from './Txt';
import { type ColorRole, lightColors, useColors } from './theme';
import { avatarPalette } from './tokens';

export { hashStringToIndex } from './parts/initials';

export interface AvatarProps {
  /** A stored picture, an https address, or a picture on this device. */
  uri?: string | null;
  name: string;
  /**
   * Picks the colour without a picture: the id of the account or Page, or its author key, so that it
   * is the same everywhere and outlives a change of name.
   */
  seed?: string;
  size?: number;
  color?: ColorRole;
}

const idOf = (seed: string) => seed.replace(/^(account|page):/, '');

/** A person or a Page: their picture; without one, or if it can't be loaded, their initials on a colour of their own. */
export function Avatar({ uri, name, seed = name, size = 40, color }: AvatarProps) {
  const colors = useColors();
  const source = resolveImageUrl(uri);
  const { isMissing, onError } = usePicture(source);
  const circle = { width: size, height: size, borderRadius: size / 2 };
  if (source && !isMissing) {
    return (
      <CachedImage
        source={{ uri: source }}
        accessible
        accessibilityLabel={name}
        onError={onError}
        style={[circle, { backgroundColor: colors.border }]}
      />
    );
  }
  // The avatar palette is the same in both themes, and so is its text colour.
  const [background, text] = color
    ? [colors[color], colors.primaryContrast]
    : [
        avatarPalette[hashStringToIndex(idOf(seed), avatarPalette.length)],
        lightColors.primaryContrast,
      ];
  return (
    <View
      accessible
      role="img"
      aria-label={name}
      style={[styles.initials, circle, { backgroundColor: background }]}
    >
      <Txt
        aria-hidden
        allowFontScaling={false}
        weight="semibold"
        style={{ color: text, fontSize: size * 0.4, lineHeight: size * 0.5 }}
      >
        {initialsOf(name)}
      </Txt>
    </View>
  );
}

const RETRIES_MS = [5000, 30_000, 120_000];

/** Whether a picture can't be shown. It is tried again a few times: the network may only have been bad. */
function usePicture(source: string | undefined) {
  // Remembered with its address: a row of a list is used again for somebody else.
  const [last, setLast] = useState<{ source?: string; failures: number; waits: boolean }>({
    failures: 0,
    waits: false,
  });
  useEffect(() => {
    const delay = last.waits && RETRIES_MS[last.failures - 1];
    if (!delay) return;
    const timer = setTimeout(() => setLast({ ...last, waits: false }), delay);
    return () => clearTimeout(timer);
  }, [last]);
  return {
    isMissing: last.waits && last.source === source,
    onError: () =>
      setLast({ source, failures: last.source === source ? last.failures + 1 : 1, waits: true }),
  };
}

const styles = StyleSheet.create({
  initials: { alignItems: 'center', justifyContent: 'center' },
});
