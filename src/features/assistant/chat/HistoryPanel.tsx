/*
 * Lists the owner's conversations with a way to start a new one, for use as a sidebar or inside a
 * drawer. It keeps no state of its own: which row is current comes from the parent, and each press
 * goes back to it through a callback.
 */
import { useInfiniteQuery } from '@tanstack/react-query';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import type { Subject } from '#/features/billing/subject';
import { Button } from '#/ui/Button';
import { IconButton } from '#/ui/IconButton';
import { PagedList } from '#/ui/PagedList';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { ConversationRow } from '../components/ConversationRow';
import { conversationsQuery } from '../conversations';

/** The other conversations, beside the one that is open. */
export function HistoryPanel({
  owner,
  currentId,
  isSidebar,
  onClose,
  onSelect,
  onNew,
}: {
  owner: Subject;
  /**
   * Null while the open conversation has not begun; no row is marked then.
   */
  currentId: string | null;
  /**
   * Changes only the icon and label of the closing button. What closing does is up to onClose,
   * which the parent must match to the same layout.
   */
  isSidebar: boolean;
  onClose: () => void;
  /**
   * Also called for the row that is already current, so the parent has to cope with that.
   */
  onSelect: (conversationId: string) => void;
  onNew: () => void;
}) {
  const { t } = useTranslation(['scanner', 'common']);
  // Built by the same function as the list on the home screen, so for an equal owner both read the
  // same cached pages.
  const query = useInfiniteQuery(conversationsQuery(owner));
  return (
    <View style={styles.panel}>
      <View style={styles.heading}>
        <Txt heading={2} size="lg" weight="bold" style={styles.fill}>
          {t('assistant.historyPanelTitle')}
        </Txt>
        <IconButton
          icon={isSidebar ? 'chevron-back' : 'close'}
          label={isSidebar ? t('assistant.hideHistory') : t('common:close')}
          onPress={onClose}
        />
      </View>
      <Button
        kind="secondary"
        icon="add"
        title={t('assistant.newChat')}
        onPress={onNew}
        style={styles.new}
      />
      <Txt heading={3} size="sm" weight="semibold" color="textSecondary" style={styles.title}>
        {t('assistant.history')}
      </Txt>
      <PagedList
        query={query}
        items={query.data?.pages.flat() ?? []}
        keyOf={({ id }) => id}
        inset={spacing.sm}
        renderItem={(conversation) => (
          <ConversationRow
            conversation={conversation}
            current={conversation.id === currentId}
            onPress={() => onSelect(conversation.id)}
          />
        )}
        empty={<EmptyState icon="chatbubbles-outline" title={t('assistant.historyEmpty')} />}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { flex: 1, paddingTop: spacing.sm },
  heading: { flexDirection: 'row', alignItems: 'center', paddingLeft: spacing.md },
  fill: { flex: 1 },
  new: { marginHorizontal: spacing.md, marginTop: spacing.sm },
  title: { paddingHorizontal: spacing.md, paddingTop: spacing.md, paddingBottom: spacing.xs },
});
