import { useLocalSearchParams } from 'expo-router';
import { isId } from '#/core/ids';
import { PlainStack } from '#/ui/stacks';
import { UnknownConversation } from './thread/UnknownConversation';

/** A conversation's address is just "/" and its id, so all unknown addresses lead here, too. */
export function ConversationLayout() {
  const { id } = useLocalSearchParams<{ id: string }>();
  return isId(id) ? <PlainStack /> : <UnknownConversation id={id} />;
}
