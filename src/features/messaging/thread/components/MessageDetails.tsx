import { useQuery } from '@tanstack/react-query';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import type { ActiveActor } from '#/core/actor';
import { authorKey, authorsQuery } from '#/core/authors';
import { localeOf } from '#/i18n/languages';
import { BottomSheet } from '#/ui/BottomSheet';
import { formatDateTime } from '#/ui/dates';
import { Loaded } from '#/ui/Loaded';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { useLast } from '#/ui/use-last';
import { isOwnMessage, type Message, receiptsQuery } from '../messages';

/** When a message was sent; of one's own, also who has read it. */
export function MessageDetails({
  me,
  message,
  onClose,
}: {
  me: ActiveActor;
  message: Message | null;
  onClose: () => void;
}) {
  const { t, i18n } = useTranslation('messaging');
  const last = useLast(message);
  return (
    <BottomSheet visible={message !== null} onClose={onClose} title={t('thread.details.title')}>
      {last && (
        <>
          <Txt color="textSecondary">
            {t('thread.details.sentAt', { date: formatDateTime(last.created_at, i18n.language) })}
          </Txt>
          {isOwnMessage(me, last) && <Readers messageId={last.id} />}
        </>
      )}
    </BottomSheet>
  );
}

interface Receipt {
  /** Null for the team of a Page, which is one reader to others. */
  reader_id: string | null;
  delivered_at: string | null;
  read_at: string | null;
}

function Readers({ messageId }: { messageId: string }) {
  const { t, i18n } = useTranslation('messaging');
  const query = useQuery(receiptsQuery(messageId));
  const { data: authors = {} } = useQuery(
    authorsQuery(
      (query.data ?? []).flatMap(({ reader_id }) =>
        reader_id ? { authorAccountId: reader_id } : [],
      ),
    ),
  );
  const timeOf = (moment: string) =>
    new Date(moment).toLocaleTimeString(localeOf(i18n.language), {
      hour: '2-digit',
      minute: '2-digit',
    });
  const statusOf = ({ read_at, delivered_at }: Receipt) => {
    if (read_at) return t('thread.details.readAt', { time: timeOf(read_at) });
    if (delivered_at) return t('thread.details.deliveredAt', { time: timeOf(delivered_at) });
    return t('thread.details.notDeliveredYet');
  };
  return (
    <Loaded query={query}>
      {(receipts) => {
        const [first, ...others] = receipts;
        if (!first) return <Txt>{t('thread.details.notDeliveredYet')}</Txt>;
        if (others.length === 0) return <Txt>{statusOf(first)}</Txt>;
        const wasRead = receipts.some(({ read_at }) => read_at);
        return (
          <>
            <Txt weight="semibold">
              {t(wasRead ? 'thread.details.readByTeam' : 'thread.details.notDeliveredYet')}
            </Txt>
            {receipts.map((receipt) => (
              <View key={receipt.reader_id} style={styles.reader}>
                <Txt size="sm" numberOfLines={1} style={styles.name}>
                  {authors[authorKey({ authorAccountId: receipt.reader_id })]?.name ??
                    t('list.fallbackTitle')}
                </Txt>
                <Txt size="sm" color="textSecondary">
                  {statusOf(receipt)}
                </Txt>
              </View>
            ))}
          </>
        );
      }}
    </Loaded>
  );
}

const styles = StyleSheet.create({
  reader: { flexDirection: 'row', justifyContent: 'space-between', gap: spacing.md },
  name: { flexShrink: 1 },
});
