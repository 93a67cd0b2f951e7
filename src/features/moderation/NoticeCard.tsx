import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Emblem } from '#/ui/Emblem';
import type { IconName } from '#/ui/Icon';
import { Screen } from '#/ui/Screen';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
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
  return (
    <Screen>
      <View style={styles.notice}>
        <Emblem icon={icon} color={tone} />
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
  buttons: { alignSelf: 'stretch', gap: spacing.sm, marginTop: spacing.sm },
});
