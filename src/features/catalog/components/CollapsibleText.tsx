import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { MoreToggle } from '#/ui/MoreToggle';
import { Txt } from '#/ui/Txt';

const LINES = 3;
const LENGTH = 160;

/** A text that shows its first lines, and the rest at a press. */
export function CollapsibleText({ text }: { text: string }) {
  const { t } = useTranslation('beauty');
  const [expanded, setExpanded] = useState(false);
  const collapsible = text.length > LENGTH || text.split('\n').length > LINES;
  return (
    <View>
      <Txt numberOfLines={collapsible && !expanded ? LINES : undefined}>{text}</Txt>
      {collapsible && (
        <MoreToggle
          text={t(expanded ? 'productDetail.readLess' : 'productDetail.readMore')}
          expanded={expanded}
          onChange={setExpanded}
          style={styles.toggle}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  toggle: { alignSelf: 'flex-start' },
});
