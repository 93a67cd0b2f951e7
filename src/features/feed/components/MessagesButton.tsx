/*
 * Draws the messages button shared by the home screen's top and bottom bars, and opens the
 * messages when pressed. The dot has no text, so the label changes with `unread` as well.
 */
import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { IconButton } from '#/ui/IconButton';
import { useColors } from '#/ui/theme';
import { radius } from '#/ui/tokens';

/** The way to the messages, with a dot while some are new. */
export function MessagesButton({ unread }: { unread: boolean }) {
  const colors = useColors();
  const { t } = useTranslation('feed');
  return (
    <View>
      <IconButton
        icon="chatbubbles-outline"
        label={t(unread ? 'main.messagesUnread' : 'main.messages')}
        onPress={() => router.push('/(app)/(messages)/messages')}
      />
      {unread && (
        <View
          style={[styles.dot, { backgroundColor: colors.danger, borderColor: colors.background }]}
        />
      )}
    </View>
  );
}

/**
 * The border takes 2 from each side, leaving a dot 8 across inside a ring of the background's
 * colour. Presses pass through it to the button.
 */
const styles = StyleSheet.create({
  dot: {
    position: 'absolute',
    top: 7,
    right: 6,
    width: 12,
    height: 12,
    borderWidth: 2,
    borderRadius: radius.full,
    pointerEvents: 'none',
  },
});
