import { randomUUID } from 'expo-crypto';
import { useLocalSearchParams } from 'expo-router';
import { useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { type ActiveActor, actorPageId } from '#/core/actor';
import { ForActor } from '#/core/ForActor';
import { createSendingIds } from '#/core/sending-ids';
import { MESSAGE_BODY_MAX_LENGTH, sendMessage } from '#/features/messaging/send';
import { startPageConversation } from '#/features/messaging/start';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Notice } from '#/ui/Notice';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { TextField } from '#/ui/TextField';
import { useAction } from '#/ui/use-action';
import { contactSeller, sellerOf } from './seller-contacts';

/** Lets a shop know of one's interest in a product, with a first message if one is written. */
export function ContactSellerScreen() {
  const { t } = useTranslation('marketplace');
  const { productId } = useLocalSearchParams<{ productId: string }>();
  const goBack = () => goBackOr({ pathname: '/(app)/produit/[id]', params: { id: productId } });
  return (
    <Screen title={t('contactSeller.title')} onBack={goBack}>
      <ForActor key={productId}>
        {(actor) => <ContactForm productId={productId} actor={actor} goBack={goBack} />}
      </ForActor>
    </Screen>
  );
}

function ContactForm({
  productId,
  actor,
  goBack,
}: {
  productId: string;
  actor: ActiveActor;
  goBack: () => void;
}) {
  const { t } = useTranslation('marketplace');
  const [message, setMessage] = useState('');
  const [isSent, setSent] = useState(false);
  const [contactId] = useState(randomUUID);
  const [messageIds] = useState(createSendingIds);
  // A message that fails is tried again without a second contact.
  const isRecorded = useRef(false);
  const send = useAction(async () => {
    if (!isRecorded.current) await contactSeller(actor, productId, 'PRODUCT_PAGE', contactId);
    isRecorded.current = true;
    const body = message.trim();
    if (body) {
      const pageId = actorPageId(actor);
      const conversationId = await startPageConversation(await sellerOf(productId), pageId);
      await sendMessage({
        id: messageIds.idOf(body),
        conversationId,
        type: 'TEXT',
        body,
        ...(pageId ? { senderPageId: pageId } : { senderAccountId: actor.accountId }),
        sourceProductId: productId,
      });
    }
    setSent(true);
  });
  if (isSent) {
    return (
      <EmptyState
        icon="checkmark-circle-outline"
        title={t('contactSeller.sentTitle')}
        text={t('contactSeller.sentDescription')}
      >
        <Button kind="secondary" title={t('contactSeller.backLabel')} onPress={goBack} />
      </EmptyState>
    );
  }
  return (
    <>
      <Notice tone="warning" text={t('contactSeller.antiScamHint')} />
      <TextField
        hideLabel
        multiline
        label={t('contactSeller.messageAccessibilityLabel')}
        placeholder={t('contactSeller.messagePlaceholder')}
        value={message}
        maxLength={MESSAGE_BODY_MAX_LENGTH}
        onChangeText={setMessage}
      />
      <ErrorTooltip message={send.error} />
      <Button
        title={t('contactSeller.submitButton')}
        aria-label={t(send.busy ? 'contactSeller.sending' : 'contactSeller.submitButtonLabel')}
        busy={send.busy}
        onPress={() => send.run()}
      />
    </>
  );
}
