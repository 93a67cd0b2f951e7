/*
 * Renders the messages of a conversation in the order given, followed by the waiting question and
 * a typing indicator. An answer that has just arrived goes through AnswerReveal, and older ones
 * are drawn at once. The products that the answers suggest are looked up together for the whole
 * list, and each answer then links those whose names are known.
 */
import { useQuery } from '@tanstack/react-query';
import { router } from 'expo-router';
import { type ReactNode, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Icon } from '#/ui/Icon';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, radius, spacing, webContentMaxWidth } from '#/ui/tokens';
import { type AssistantMessage, type Question, suggestedProductsQuery } from '../conversations';
import { AssistantMarkdown } from '../markdown/AssistantMarkdown';
import { AnswerReveal } from './AnswerReveal';
import { TypingIndicator } from './TypingIndicator';

/** What was said so far, and the question that waits for its answer. */
export function Messages({
  messages,
  waiting,
  revealingId,
  onRevealed,
  intro,
}: {
  /**
   * Expected oldest first: nothing is sorted here, and the waiting question is added at the end.
   */
  messages: AssistantMessage[];
  waiting: Question | null;
  /** The answer that has just come. */
  revealingId: string | null;
  /**
   * Has to clear revealingId, since the answer counts as new, and holds back its products, until
   * then.
   */
  onRevealed: () => void;
  /** Shown while there are no messages. */
  intro: string;
}) {
  const { t } = useTranslation('scanner');
  const list = useRef<ScrollView>(null);
  // One query serves all answers, and the set drops repeats: suggestions of a, b in one answer and
  // b, c in another ask for a, b, c.
  const suggested = [...new Set(messages.flatMap(({ product_ids }) => product_ids))];
  const { data: products = {} } = useQuery(suggestedProductsQuery(suggested));
  // The waiting question is shown once, also when the messages that were read include it.
  const isUnread = waiting !== null && !messages.some(({ id }) => id === waiting.id);
  // A pending message counts too, so the indicator also shows when a conversation is opened while
  // an answer is still being made, with no waiting question on this side.
  const isThinking = isUnread || messages.some(({ status }) => status === 'PENDING');
  // Scrolling follows the size of the content, not the number of messages, so the end stays in
  // view while an answer grows as it is revealed. Taps on links and products work with the
  // keyboard open, without a first tap to close it.
  return (
    <ScrollView
      ref={list}
      onContentSizeChange={() => list.current?.scrollToEnd({ animated: true })}
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={styles.list}
    >
      {messages.length === 0 && !waiting && <Intro text={intro} />}
      {messages.map((message) =>
        message.role === 'USER' ? (
          <QuestionBubble key={message.id} text={message.content} />
        ) : (
          <Answer
            key={message.id}
            message={message}
            products={products}
            isNew={message.id === revealingId}
            onRevealed={onRevealed}
          />
        ),
      )}
      {isUnread && <QuestionBubble text={waiting.text} />}
      {isThinking && (
        <FromAssistant>
          <TypingIndicator label={t('assistant.thinking')} />
        </FromAssistant>
      )}
    </ScrollView>
  );
}

function Intro({ text }: { text: string }) {
  const colors = useColors();
  const { t } = useTranslation('scanner');
  return (
    <View style={styles.intro}>
      <View style={[styles.introBadge, { backgroundColor: colors.primaryTint }]}>
        <Icon name="sparkles" size={iconSize.xl} color={colors.primary} />
      </View>
      <Txt heading={2} size="lg" weight="bold" center>
        {t('assistant.emptyTitle')}
      </Txt>
      <Txt color="textSecondary" center>
        {text}
      </Txt>
    </View>
  );
}

function QuestionBubble({ text }: { text: string }) {
  const colors = useColors();
  return (
    <View style={[styles.bubble, styles.question, { backgroundColor: colors.primary }]}>
      <Txt selectable color="primaryContrast">
        {text}
      </Txt>
    </View>
  );
}

/**
 * The frame that finished answers and the typing indicator share, so that an answer appears in the
 * same place and shape as the indicator before it.
 */
function FromAssistant({ children }: { children: ReactNode }) {
  const colors = useColors();
  return (
    <View style={styles.answer}>
      <View style={[styles.avatar, { backgroundColor: colors.primaryTint }]}>
        <Icon name="sparkles" size={iconSize.sm} color={colors.primary} />
      </View>
      <View
        style={[styles.bubble, { backgroundColor: colors.surface, borderColor: colors.border }]}
      >
        {children}
      </View>
    </View>
  );
}

function Answer({
  message,
  products,
  isNew,
  onRevealed,
}: {
  message: AssistantMessage;
  /**
   * Names by product id. It is empty until the lookup has answered.
   */
  products: Record<string, string>;
  isNew: boolean;
  onRevealed: () => void;
}) {
  const { t } = useTranslation('scanner');
  const { off_topic, content, product_ids } = message;
  // Ids without a name are left out: with products { a: 'Soap' } and the ids a and b only a gets a
  // link. This filter is also what makes the non-null assertion on the name below hold.
  const known = product_ids.filter((id) => products[id]);
  // For an off-topic question the notice takes the place of the content. Product links wait until
  // the answer is no longer new, so they do not stand below a text that is still being written.
  return (
    <FromAssistant>
      {off_topic && (
        <Txt color="textSecondary" style={styles.italic}>
          {t('assistant.offTopic')}
        </Txt>
      )}
      {!off_topic && isNew && <AnswerReveal content={content} onDone={onRevealed} />}
      {!off_topic && !isNew && <AssistantMarkdown content={content} />}
      {known.length > 0 && !isNew && (
        <View style={styles.products}>
          <Txt size="sm" weight="semibold" color="textSecondary">
            {t('assistant.suggestedProducts')}
          </Txt>
          {known.map((id) => (
            <ProductLink key={id} id={id} name={products[id]!} />
          ))}
        </View>
      )}
    </FromAssistant>
  );
}

/**
 * The name may be cut to one line on screen, while the label always carries it in full.
 */
function ProductLink({ id, name }: { id: string; name: string }) {
  const colors = useColors();
  return (
    <Tap
      role="link"
      aria-label={name}
      onPress={() => router.push({ pathname: '/(app)/produit/[id]', params: { id } })}
      style={[styles.product, { borderColor: colors.primaryTintBorder }]}
    >
      <Icon name="pricetag-outline" size={iconSize.sm} color={colors.primary} />
      <Txt size="sm" weight="semibold" color="primary" numberOfLines={1} style={styles.shrink}>
        {name}
      </Txt>
    </Tap>
  );
}

/**
 * The list and the intro both grow, which lets the intro sit in the middle of an otherwise empty
 * screen. Bubbles have a transparent border by default, so questions without a visible one keep
 * the same measures as answers. The name in a product link may shrink, or a long one would push
 * past the rounded edge instead of being cut.
 */
const styles = StyleSheet.create({
  list: {
    flexGrow: 1,
    width: '100%',
    maxWidth: webContentMaxWidth,
    alignSelf: 'center',
    gap: spacing.md,
    padding: spacing.md,
  },
  intro: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
    padding: spacing.lg,
  },
  introBadge: { padding: spacing.md, marginBottom: spacing.sm, borderRadius: radius.full },
  bubble: {
    flexShrink: 1,
    paddingHorizontal: spacing.md,
    paddingVertical: 12,
    borderWidth: 1,
    borderColor: 'transparent',
    borderRadius: radius.lg,
  },
  question: { alignSelf: 'flex-end', maxWidth: '85%', borderBottomRightRadius: radius.sm },
  answer: { flexDirection: 'row', gap: spacing.sm, maxWidth: '95%' },
  avatar: {
    width: 30,
    height: 30,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.full,
  },
  italic: { fontStyle: 'italic' },
  products: { gap: spacing.sm, marginTop: 12 },
  product: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: spacing.xs,
    maxWidth: '100%',
    minHeight: minTouchTarget,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderRadius: radius.full,
  },
  shrink: { flexShrink: 1 },
});
