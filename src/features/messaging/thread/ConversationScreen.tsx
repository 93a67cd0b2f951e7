import { usePrefetchQuery, useQuery } from '@tanstack/react-query';
import { useLocalSearchParams } from 'expo-router';
import type { ActiveActor } from '#/core/actor';
import { ForActor } from '#/core/ForActor';
import { QueryError } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { LoadingState } from '#/ui/states';
import { conversationQuery } from '../conversations';
import { threadQuery } from './messages';
import { ThreadView } from './ThreadView';
import { UnknownConversation } from './UnknownConversation';

const leaveThread = () => goBackOr('/(app)/(messages)/messages');

export function ConversationScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  return <ForActor>{(actor) => <Conversation key={id} id={id} actor={actor} />}</ForActor>;
}

function Conversation({ id, actor }: { id: string; actor: ActiveActor }) {
  const query = useQuery(conversationQuery(id, actor));
  // Nearly always it is in this name that the person takes part.
  usePrefetchQuery(threadQuery(id, actor));
  if (query.data) return <ThreadView {...query.data} onBack={leaveThread} />;
  if (query.data === null) return <UnknownConversation id={id} />;
  return (
    <Screen onBack={leaveThread} scrollable={false}>
      {query.error ? <QueryError query={query} /> : <LoadingState />}
    </Screen>
  );
}
