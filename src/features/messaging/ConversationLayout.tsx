import { useLocalSearchParams } from 'expo-router';
import { isId } from '#/core/ids';
import { RouteNotFound } from '#/ui/RouteNotFound';
import { PlainStack } from '#/ui/stacks';

/** A conversation's address is just "/" and its id, so all unknown addresses lead here, too. */
export function ConversationLayout() {
  const { id } = useLocalSearchParams();
  return isId(id) ? <PlainStack /> : <RouteNotFound />;
}
