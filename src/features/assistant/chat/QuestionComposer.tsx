/*
 * Takes the question and decides whether it may be sent, from the text, the state of the
 * conversation and the quota. The text and the sending belong to the parent; this component owns
 * only the quota and a copy of it made at sending. With questions left it shows how many, as a
 * link to the packs; with none left it locks the input and offers to buy more. A realtime
 * subscription refreshes the quota when purchased questions change.
 */
import { useQuery } from '@tanstack/react-query';
import { router, useIsFocused } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useRealtimeRefresh } from '#/core/realtime';
import { useAccountId } from '#/core/session';
import { keepFocus } from '#/platform/keep-focus';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { GrowingInput } from '#/ui/GrowingInput';
import { Icon } from '#/ui/Icon';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, radius, spacing, webContentMaxWidth } from '#/ui/tokens';
import { assistantQuotaQuery } from '../conversations';
import { QUESTION_MAX_LENGTH } from '../requests';

/** Where questions are written, with how many are left and the way to more. */
export function QuestionComposer({
  pageId,
  text,
  onChangeText,
  onSend,
  busy,
  disabled,
  isPaid,
  error,
}: {
  pageId: string | null;
  text: string;
  onChangeText: (text: string) => void;
  onSend: () => void;
  busy: boolean;
  /**
   * Set by Chat until the messages have loaded. It blocks sending only; typing stays possible.
   */
  disabled: boolean;
  /** The question may have been counted already: it can be sent with none left. */
  isPaid: boolean;
  error: string | null;
}) {
  const colors = useColors();
  const insets = useSafeAreaInsets();
  const { t } = useTranslation('scanner');
  const subscribed = useIsFocused();
  const { data: currentQuota, refetch } = useQuery({ ...assistantQuotaQuery(pageId), subscribed });
  // The last question is counted before its answer is there: until then none is for sale.
  const [quotaAtSending, setQuotaAtSending] = useState(currentQuota);
  // With one question left, the current quota may drop to 0 while the answer is still being made.
  // The copy still says 1, so the input is not locked and no purchase is offered until busy ends.
  const quota = busy ? quotaAtSending : currentQuota;
  // An operator may confirm a payment long after its buyer has come back from paying.
  const accountId = useAccountId();
  // Follows the same choice as the quota: the lots of the page if there is one, else those of the
  // account.
  const filter = pageId ? `page_id=eq.${pageId}` : `account_id=eq.${accountId}`;
  useRealtimeRefresh('questions', [{ table: 'assistant_question_lots', filter }], refetch);
  // A quota that has not loaded is undefined, not 0, and so does not count as exhausted: an
  // unknown balance blocks nobody here.
  const isExhausted = quota?.remaining === 0 && !isPaid;
  // A text of spaces alone cannot be sent, which matches the trimming that Chat does before
  // asking.
  const canSend = text.trim() !== '' && !busy && !disabled && !isExhausted;

  // The copy is made before the parent is told, because the parent's sending turns busy on and
  // from then the copy is what counts.
  const send = () => {
    setQuotaAtSending(currentQuota);
    onSend();
  };
  // The page goes along so that the packs are bought for the same owner. Without one the parameter
  // is left out, and the packs screen reads that as null.
  const buy = () =>
    router.push({ pathname: '/(app)/(scanner)/assistant/packs', params: pageId ? { pageId } : {} });
  // Entries are texts or false, and the false ones are filtered out when joined. With a limit of
  // 30, 0 included and 5 purchased remaining, both parts appear, the first with count 0; with 0
  // purchased only the included part is left.
  const left = quota && [
    quota.includedLimit > 0 && t('assistant.remainingIncluded', { count: quota.includedRemaining }),
    quota.purchasedRemaining > 0 &&
      t('assistant.remainingPurchased', { count: quota.purchasedRemaining }),
  ];
  return (
    <View style={[styles.edge, { borderTopColor: colors.border }]}>
      <View style={[styles.composer, { paddingBottom: insets.bottom + spacing.sm }]}>
        <ErrorTooltip message={error} />
        {isExhausted && (
          <>
            <Txt size="sm">
              {t(
                quota.includedLimit > 0
                  ? 'assistant.exhaustedSubscriber'
                  : 'assistant.exhaustedFree',
              )}
            </Txt>
            <Button icon="cart-outline" title={t('assistant.buyQuestions')} onPress={buy} />
          </>
        )}
        <View style={styles.row}>
          <GrowingInput
            aria-label={t('assistant.placeholder')}
            placeholder={t('assistant.placeholder')}
            maxLength={QUESTION_MAX_LENGTH}
            editable={!isExhausted}
            value={text}
            onChangeText={onChangeText}
          />
          <Tap
            {...keepFocus}
            aria-label={t('assistant.send')}
            aria-busy={busy}
            disabled={!canSend}
            onPress={send}
            style={[styles.send, { backgroundColor: colors.primary }, !canSend && styles.faded]}
          >
            {busy ? (
              <ActivityIndicator aria-hidden size="small" color={colors.primaryContrast} />
            ) : (
              <Icon name="arrow-up" size={iconSize.md} color={colors.primaryContrast} />
            )}
          </Tap>
        </View>
        {left && !isExhausted && (
          <Tap aria-label={t('assistant.buyQuestions')} onPress={buy} style={styles.quota}>
            <Txt size="xs" weight="semibold" color="primary" center>
              {left.filter(Boolean).join(' · ')}
            </Txt>
          </Tap>
        )}
        <Txt size="xs" color="textSecondary" center>
          {t('assistant.disclaimer')}
        </Txt>
      </View>
    </View>
  );
}

/**
 * The negative margin of the quota link cancels the gap above and below it, so it keeps a full
 * touch height without spreading the small texts apart.
 */
const styles = StyleSheet.create({
  edge: { borderTopWidth: 1 },
  composer: {
    width: '100%',
    maxWidth: webContentMaxWidth,
    alignSelf: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.md,
    paddingTop: spacing.sm,
  },
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: spacing.sm },
  send: {
    width: minTouchTarget,
    height: minTouchTarget,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.full,
  },
  faded: { opacity: 0.4 },
  quota: { minHeight: minTouchTarget, justifyContent: 'center', marginVertical: -spacing.sm },
});
