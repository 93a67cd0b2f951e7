import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { errorText } from '#/core/errors';
import { Loaded } from '#/ui/Loaded';
import { useAction } from '#/ui/useAction';
import {
  type AssistantTopic,
  askAssistant,
  messagesQuery,
  UnansweredQuestion,
} from '../conversations';
import { Messages } from './Messages';
import { QuestionComposer } from './QuestionComposer';

const INTRO = {
  NONE: 'assistant.intro',
  SKIN_ANALYSIS: 'assistant.introScan',
  PRODUCT_AUTHENTICITY: 'assistant.introScan',
  SHARE: 'assistant.introShare',
};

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
  const [waiting, setWaiting] = useState<string | null>(null);
  const [revealingId, setRevealingId] = useState<string | null>(null);

  const send = useAction(
    async () => {
      const question = text.trim();
      setText('');
      setWaiting(question);
      try {
        const reply = await askAssistant(pageId, conversationId, topic, question);
        setRevealingId(reply.answer.id);
        onBegun(reply.conversationId);
      } catch (error) {
        if (error instanceof UnansweredQuestion && error.conversationId) {
          onBegun(error.conversationId);
        }
        // What was typed meanwhile stays.
        setText((typed) => [question, typed].filter(Boolean).join('\n'));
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
        error={send.error}
      />
    </>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
