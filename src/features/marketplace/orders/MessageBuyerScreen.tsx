import { useLocalSearchParams, useNavigation } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { FormError } from '#/core/errors';
import { createSendingIds } from '#/core/sending-ids';
import { MESSAGE_BODY_MAX_LENGTH, sendMessage } from '#/features/messaging/send';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { goBackOr, useMoveOn } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { TextField } from '#/ui/TextField';
import { useAction } from '#/ui/use-action';

/** A shop's message to a buyer, about their order or the product that they asked for. */
export function MessageBuyerScreen() {
  const { t } = useTranslation('beauty');
  const { id, conversationId, sourceProductId, sourceOrderId } = useLocalSearchParams<{
    id: string;
    conversationId?: string;
    sourceProductId?: string;
    sourceOrderId?: string;
  }>();
  const [text, setText] = useState('');
  const [ids] = useState(createSendingIds);
  const navigation = useNavigation();
  const moveOn = useMoveOn();
  const send = useAction(async () => {
    if (!conversationId) return;
    const body = text.trim();
    if (!body) throw new FormError(t('messageBuyer.emptyError'));
    await sendMessage({
      id: ids.idOf(body),
      conversationId,
      type: 'TEXT',
      body,
      senderPageId: id,
      sourceProductId: sourceProductId || undefined,
      sourceOrderId: sourceOrderId || undefined,
    });
    if (navigation.isFocused()) {
      moveOn({ pathname: '/(app)/(messages)/[id]', params: { id: conversationId } });
    }
  });
  return (
    <Screen
      title={t('messageBuyer.title')}
      onBack={() => goBackOr({ pathname: '/(app)/page/[id]/reservations', params: { id } })}
    >
      <TextField
        hideLabel
        multiline
        autoFocus
        label={t('messageBuyer.placeholder')}
        placeholder={t('messageBuyer.placeholder')}
        value={text}
        maxLength={MESSAGE_BODY_MAX_LENGTH}
        onChangeText={setText}
      />
      <ErrorTooltip message={send.error} />
      <Button
        title={t('messageBuyer.submitButton')}
        aria-label={t(send.busy ? 'messageBuyer.sending' : 'messageBuyer.submitButtonLabel')}
        busy={send.busy}
        onPress={() => send.run()}
      />
    </Screen>
  );
}
