import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Icon } from '#/ui/Icon';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, spacing } from '#/ui/tokens';

/** "Morning" or "Evening", above what belongs there. */
export function MomentTitle({ moment }: { moment: 'MORNING' | 'EVENING' }) {
  const colors = useColors();
  const { t } = useTranslation('scanner');
  const isMorning = moment === 'MORNING';
  return (
    <View style={styles.title}>
      <Icon
        name={isMorning ? 'sunny-outline' : 'moon-outline'}
        size={iconSize.sm}
        color={colors.primary}
      />
      <Txt heading={3} size="sm" weight="semibold" color="primary">
        {t(`skinAnalysis.sections.${isMorning ? 'routineMorning' : 'routineEvening'}`)}
      </Txt>
    </View>
  );
}

const styles = StyleSheet.create({
  title: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
});
