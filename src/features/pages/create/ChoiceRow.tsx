import { StyleSheet, View } from 'react-native';
import { Icon, type IconName } from '#/ui/Icon';
import { LinkCard } from '#/ui/LinkCard';
import { useColors } from '#/ui/theme';
import { iconSize, radius } from '#/ui/tokens';

/** One kind or category of Page to choose. */
export function ChoiceRow({
  icon,
  ...card
}: {
  icon: IconName;
  title: string;
  text: string;
  onPress: () => void;
}) {
  const colors = useColors();
  return (
    <LinkCard
      {...card}
      leading={
        <View style={[styles.icon, { backgroundColor: colors.primaryTint }]}>
          <Icon name={icon} size={iconSize.lg} color={colors.primary} />
        </View>
      }
    />
  );
}

const styles = StyleSheet.create({
  icon: {
    width: 48,
    height: 48,
    borderRadius: radius.lg,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
