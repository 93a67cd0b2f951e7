/*
 * Gets the id of the conversation with a buyer, then moves to the message screen with it.
 * Meanwhile `openingId` tells the caller which lead is being opened.
 */
import { router, useNavigation } from 'expo-router';
import { useState } from 'react';
import type { AuthorRef } from '#/core/authors';
import { useAction } from '#/ui/use-action';
import { startLeadConversation } from './reservations';

interface Lead {
  kind: 'order' | 'contact';
  id: string;
  productId?: string | null;
  buyer: AuthorRef;
}

/** Opens the screen on which a shop writes to a buyer. */
export function useMessageBuyer(pageId: string) {
  const [openingId, setOpeningId] = useState<string | null>(null);
  const navigation = useNavigation();
  const { run } = useAction(
    async ({ kind, id, productId, buyer }: Lead) => {
      setOpeningId(id);
      // Clearing in `finally` also covers a failed request, so no lead stays marked as opening.
      const conversationId = await startLeadConversation(pageId, { kind, id }).finally(() =>
        setOpeningId(null),
      );
      // The user may have left during the request; nothing is then pushed over the screen they
      // went to.
      if (!navigation.isFocused()) return;
      // A buyer without an account id is addressed by Page id, and a source that does not apply is
      // left out of the parameters.
      router.push({
        pathname: '/(app)/page/[id]/message-buyer/[accountId]',
        params: {
          id: pageId,
          accountId: buyer.authorAccountId ?? buyer.authorPageId ?? '',
          conversationId,
          ...(productId && { sourceProductId: productId }),
          ...(kind === 'order' && { sourceOrderId: id }),
        },
      });
    },
    { toast: true },
  );
  return { run, openingId };
}
