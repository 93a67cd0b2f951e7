import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Card } from '#/ui/Card';
import { Icon, type IconName } from '#/ui/Icon';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius } from '#/ui/tokens';

/** A title and a sentence beside their icon, and what goes with them below. */
export function IconCard({
  icon,
  title,
  text,
  children,
}: {
  icon: IconName | ReactNode;
  title: string;
  text: string;
  children?: ReactNode;
}) {
  const colors = useColors();
  return (
    <Card>
      <View style={styles.row}>
        <View style={[styles.tile, { backgroundColor: colors.primaryTint }]}>
          {typeof icon === 'string' ? (
            <Icon name={icon as IconName} size={iconSize.md} color={colors.primary} />
          ) : (
            icon
          )}
        </View>
        <View style={styles.words}>
          <Txt weight="semibold">{title}</Txt>
          <Txt size="sm" color="textSecondary">
            {text}
          </Txt>
        </View>
      </View>
      {children}
    </Card>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 12 },
  tile: {
    width: 40,
    height: 40,
    borderRadius: radius.md,
    alignItems: 'center',
    justifyContent: 'center',
  },
  words: { flex: 1, gap: 2 },
});
