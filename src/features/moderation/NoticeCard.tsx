import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon, type IconName } from '#/ui/Icon';
import { Screen } from '#/ui/Screen';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';
import type { Tone } from '#/ui/tones';

/** One message over the whole screen, with the ways on from there. */
export function NoticeCard({
  icon,
  tone,
  title,
  name,
  text,
  children,
}: {
  icon: IconName;
  tone: Tone;
  title: string;
  /** Whom it is about. */
  name?: string | null;
  text: string;
  /** The buttons. */
  children: ReactNode;
}) {
  const colors = useColors();
  return (
    <Screen>
      <View style={styles.notice}>
        <View style={[styles.icon, { backgroundColor: `${colors[tone]}1A` }]}>
          <Icon name={icon} size={iconSize.xl} color={colors[tone]} />
        </View>
        <Txt heading={1} size="lg" weight="bold" center>
          {title}
        </Txt>
        {name ? (
          <Txt weight="semibold" center numberOfLines={1}>
            {name}
          </Txt>
        ) : null}
        <Txt color="textSecondary" center>
          {text}
        </Txt>
        <View style={styles.buttons}>{children}</View>
      </View>
    </Screen>
  );
}

const styles = StyleSheet.create({
  notice: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    alignSelf: 'center',
    width: '100%',
    maxWidth: 360,
    gap: spacing.md,
  },
  icon: {
    width: 64,
    height: 64,
    borderRadius: radius.full,
    alignItems: 'center',
    justifyContent: 'center',
  },
  buttons: { alignSelf: 'stretch', gap: spacing.sm, marginTop: spacing.sm },
});
