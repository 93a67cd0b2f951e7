/*
 * Renders one centred sentence from up to three pieces, the middle one being a link to the privacy
 * policy.
 */
import { Link } from 'expo-router';
import { type StyleProp, StyleSheet, type TextStyle } from 'react-native';
import { Txt } from '#/ui/Txt';
import { spacing, typography } from '#/ui/tokens';

/** What pressing a button agrees to, with a link to the policy inside the sentence. */
export function ConsentNotice({
  prefix,
  linkText,
  suffix,
  style,
}: {
  /**
   * The pieces are joined without any space between them, so the texts have to bring their own.
   */
  prefix: string;
  /**
   * Left out, the sentence has no link, and prefix and suffix follow each other directly.
   */
  linkText?: string;
  suffix?: string;
  style?: StyleProp<TextStyle>;
}) {
  return (
    <Txt size="sm" color="textSecondary" center style={[styles.notice, style]}>
      {prefix}
      {linkText && (
        <Link asChild push href="/(public)/privacy-policy">
          <Txt size="sm" weight="semibold" color="primary" style={styles.link}>
            {linkText}
          </Txt>
        </Link>
      )}
      {suffix}
    </Txt>
  );
}

/**
 * React Native takes `lineHeight` as an absolute size, not a factor, hence the multiplication by
 * the font size.
 */
const styles = StyleSheet.create({
  notice: { marginTop: spacing.xs, lineHeight: typography.size.sm * 1.6 },
  link: { textDecorationLine: 'underline' },
});
