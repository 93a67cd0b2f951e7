/*
 * Holds the state of one conversation: the draft, the question under way and the answer being
 * revealed. Sending moves the draft into the waiting question, and the reply then names the answer
 * to reveal and the conversation it belongs to. A failure puts the text back into the draft and
 * keeps the question's id for another try. Messages shows the result, and QuestionComposer edits
 * the draft and triggers the sending.
 */
import { useQuery } from '@tanstack/react-query';
import { randomUUID } from 'expo-crypto';
import { useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { errorText, isAnswerLost } from '#/core/errors';
import { Loaded } from '#/ui/Loaded';
import { useAction } from '#/ui/use-action';
import {
  type AssistantTopic,
  askAssistant,
  messagesQuery,
  type Question,
  UnansweredQuestion,
} from '../conversations';
import { Messages } from './Messages';
import { QuestionComposer } from './QuestionComposer';

const INTRO = {
  NONE: 'assistant.intro',
  SKIN_ANALYSIS: 'assistant.introScan',
  PRODUCT_AUTHENTICITY: 'assistant.introScan',
  SHARE: 'assistant.introShare',
} as const;

/** One conversation. Mounted anew for another, so that a late answer never lands in the wrong one. */
export function Chat({
  pageId,
  conversationId,
  topic,
  onBegun,
}: {
  pageId: string | null;
  /** Null until the first question has begun it. */
  conversationId: string | null;
  topic: AssistantTopic | null;
  onBegun: (conversationId: string) => void;
}) {
  const { t } = useTranslation('scanner');
  const messages = useQuery(messagesQuery(conversationId));
  const [text, setText] = useState('');
  const [waiting, setWaiting] = useState<Question | null>(null);
  const [revealingId, setRevealingId] = useState<string | null>(null);

  // Outlives a failed attempt: sending the same text again reuses its id, so both attempts are
  // recognisable as one question. A changed text gets a new id. It is a ref since nothing on
  // screen depends on it.
  const unanswered = useRef<Question | null>(null);
  // It may have been asked and counted, and only its answer have got lost.
  const [isLost, setLost] = useState(false);

  const send = useAction(
    async () => {
      const question = text.trim();
      if (unanswered.current?.text !== question) {
        unanswered.current = { id: randomUUID(), text: question };
      }
      // Emptied before the request, so that the next question can be typed while this one waits.
      setText('');
      setWaiting(unanswered.current);
      setLost(false);
      try {
        const reply = await askAssistant(pageId, conversationId, topic, unanswered.current);
        // Forgotten only after a reply; the same words asked again later are then a new question
        // with an id of their own.
        unanswered.current = null;
        setRevealingId(reply.answer.id);
        onBegun(reply.conversationId);
      } catch (error) {
        // The conversation can exist although its question got no answer. Passing its id on makes
        // the next attempt continue it instead of beginning a second one.
        if (error instanceof UnansweredQuestion && error.conversationId) {
          onBegun(error.conversationId);
        }
        setLost(isAnswerLost(error));
        // What was typed meanwhile stays.
        setText((typed) => [question, typed].filter(Boolean).join('\n'));
        // Thrown on so that useAction sees the failure and can describe it; the composer shows
        // that text.
        throw error;
      } finally {
        setWaiting(null);
      }
    },
    { describe: (error) => errorText(error, t('assistant.failed')) },
  );

  return (
    <>
      <View style={styles.fill}>
        <Loaded query={messages}>
          {(said) => (
            <Messages
              messages={said}
              waiting={waiting}
              revealingId={revealingId}
              onRevealed={() => setRevealingId(null)}
              intro={t(INTRO[topic?.kind ?? 'NONE'])}
            />
          )}
        </Loaded>
      </View>
      <QuestionComposer
        pageId={pageId}
        text={text}
        onChangeText={setText}
        onSend={() => send.run()}
        busy={send.busy}
        disabled={messages.data === undefined}
        isPaid={isLost}
        error={send.error}
      />
    </>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
