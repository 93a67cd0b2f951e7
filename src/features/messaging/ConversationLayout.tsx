import { useLocalSearchParams } from 'expo-router';
import { isId } from '#/core/ids';
import { RouteNotFound } from '#/ui/RouteNotFound';
import { PlainStack } from '#/ui/stacks';

/** A conversation's address is its id alone, so every unknown word after the "/" ends up here. */
export function ConversationLayout() {
  const { id } = useLocalSearchParams();
  return isId(id) ? <PlainStack /> : <RouteNotFound />;
}
