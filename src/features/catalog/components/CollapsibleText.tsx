import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Icon } from '#/ui/Icon';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, spacing } from '#/ui/tokens';

const LINES = 3;
const LENGTH = 160;

/** A text that shows its first lines, and the rest at a press. */
export function CollapsibleText({ text }: { text: string }) {
  const colors = useColors();
  const { t } = useTranslation('beauty');
  const [expanded, setExpanded] = useState(false);
  const collapsible = text.length > LENGTH || text.split('\n').length > LINES;
  return (
    <View>
      <Txt numberOfLines={collapsible && !expanded ? LINES : undefined}>{text}</Txt>
      {collapsible && (
        <Tap aria-expanded={expanded} onPress={() => setExpanded(!expanded)} style={styles.toggle}>
          <Txt size="sm" weight="semibold" color="primary">
            {t(expanded ? 'productDetail.readLess' : 'productDetail.readMore')}
          </Txt>
          <Icon
            name={expanded ? 'chevron-up' : 'chevron-down'}
            size={iconSize.sm}
            color={colors.primary}
          />
        </Tap>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  toggle: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: spacing.xs,
    minHeight: minTouchTarget,
  },
});
