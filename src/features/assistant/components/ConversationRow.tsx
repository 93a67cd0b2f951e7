/*
 * Shows one conversation as a pressable list row with its title and the time of its last update.
 * The icon tells a general conversation, of kind 'NONE', from one about a result or a share.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet } from 'react-native';
import { formatDateTime } from '#/ui/dates';
import { ListRow } from '#/ui/ListRow';
import { radius, spacing } from '#/ui/tokens';
import type { Conversation } from '../conversations';

export function ConversationRow({
  conversation,
  current,
  action,
  onPress,
}: {
  conversation: Conversation;
  current?: boolean;
  action?: ReactNode;
  onPress: () => void;
}) {
  // Only the language is needed here, so that the date is written in the app's own.
  const { i18n } = useTranslation();
  const { title, context_kind, updated_at } = conversation;
  return (
    <ListRow
      icon={context_kind === 'NONE' ? 'chatbubbles-outline' : 'document-text-outline'}
      title={title}
      subtitle={formatDateTime(updated_at, i18n.language, 'short')}
      current={current}
      action={action}
      onPress={onPress}
      style={styles.row}
    />
  );
}

const styles = StyleSheet.create({
  row: { paddingHorizontal: spacing.sm, borderRadius: radius.md },
});
