import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { BottomSheet } from '#/ui/BottomSheet';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { minTouchTarget, radius, spacing } from '#/ui/tokens';
import { POST_REACTION_LABEL_KEYS, POST_REACTIONS, type PostReaction } from './reaction-kinds';

/** The kinds of reaction, to choose one. The caller closes it. */
export function ReactionPicker({
  visible,
  onSelect,
  onClose,
}: {
  visible: boolean;
  onSelect: (kind: PostReaction) => void;
  onClose: () => void;
}) {
  const { t } = useTranslation('interactions');
  return (
    <BottomSheet visible={visible} onClose={onClose} label={t('reactions.pickerHint')}>
      <ReactionRow onSelect={onSelect} />
    </BottomSheet>
  );
}

/** The kinds of reaction side by side, for a menu that offers more than these. */
export function ReactionRow({ onSelect }: { onSelect: (kind: PostReaction) => void }) {
  const { t } = useTranslation('interactions');
  return (
    <View style={styles.row}>
      {POST_REACTIONS.map(({ type, emoji }) => (
        <Tap
          key={type}
          aria-label={t(POST_REACTION_LABEL_KEYS[type])}
          onPress={() => onSelect(type)}
          style={styles.kind}
        >
          <Txt allowFontScaling={false} color="primary" style={styles.emoji}>
            {emoji}
          </Txt>
        </Tap>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', justifyContent: 'space-around', paddingVertical: spacing.sm },
  kind: {
    minWidth: minTouchTarget,
    minHeight: minTouchTarget,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.full,
  },
  emoji: { fontSize: 30, lineHeight: 40 },
});
