import { useLocalSearchParams } from 'expo-router';
import { isId } from '#/core/ids';
import { RouteNotFound } from '#/core/RouteNotFound';
import { PlainStack } from '#/core/stacks';

/** A conversation's address is its id alone, so every unknown word after the "/" ends up here. */
export function ConversationLayout() {
  const { id } = useLocalSearchParams();
  return isId(id) ? <PlainStack /> : <RouteNotFound />;
}
