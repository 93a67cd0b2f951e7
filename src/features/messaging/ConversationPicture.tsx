import { StyleSheet, View } from 'react-native';
import { Avatar } from '#/ui/Avatar';
import { Icon } from '#/ui/Icon';
import { useColors } from '#/ui/theme';
import { radius } from '#/ui/tokens';
import type { ConversationLook } from './use-conversation-look';

/** The picture of whom a conversation is with, or the sign of a group. */
export function ConversationPicture({ look, size }: { look: ConversationLook; size: number }) {
  const colors = useColors();
  if (look.avatar) return <Avatar {...look.avatar} name={look.name} size={size} />;
  return (
    <View style={[styles.group, { width: size, height: size, backgroundColor: colors.primary }]}>
      <Icon name="people" size={size / 2} color={colors.primaryContrast} />
    </View>
  );
}

const styles = StyleSheet.create({
  group: { alignItems: 'center', justifyContent: 'center', borderRadius: radius.full },
});
