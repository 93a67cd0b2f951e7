/*
 * Gives the landing sections their common frame: a label pill, a title, an optional subtitle and a
 * box for the content. It also reports where the section lies, through onPlaced.
 */
import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { Txt } from '#/ui/Txt';
import type { LandingStyles } from '../landing-styles';
import { AccentText } from './AccentText';

export function SectionTitle({ text, styles }: { text: string; styles: LandingStyles }) {
  return <AccentText heading={2} center text={text} style={styles.title} />;
}

export interface PlacedProps {
  styles: LandingStyles;
  /** Told how far down the section begins. */
  onPlaced?: (y: number) => void;
}

/** One section: its label, title and subtitle above its content. */
export function Section({
  label,
  title,
  subtitle,
  follows = false,
  style,
  onPlaced,
  styles,
  children,
}: PlacedProps & {
  label: string;
  title: string;
  subtitle?: string;
  /** It goes on where the section before it ends. */
  follows?: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}) {
  // The reported y is measured from the parent view, not from the screen, and can come again after
  // a new layout, so the latest value counts. The caller's style stands last in the list and wins
  // over the section's own.
  return (
    <View
      onLayout={({ nativeEvent }) => onPlaced?.(nativeEvent.layout.y)}
      style={[styles.section, follows && styles.sectionFollows, style]}
    >
      <View style={styles.pill}>
        <Txt size="sm" weight="semibold" color="primary">
          {label}
        </Txt>
      </View>
      <SectionTitle styles={styles} text={title} />
      {subtitle && (
        <Txt color="textSecondary" center style={styles.subtitle}>
          {subtitle}
        </Txt>
      )}
      <View style={styles.content}>{children}</View>
    </View>
  );
}
