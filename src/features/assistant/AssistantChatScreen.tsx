/*
 * Shows one open assistant conversation beside the history of the others. The route's parameters
 * are read once, ForActor supplies who is acting, and the inner component keeps which conversation
 * is open in a single state object. Choosing another in the history panel replaces that object
 * with a higher key, which mounts Chat anew. When Chat reports the id of a conversation it has
 * just begun, only the id changes and the mounted Chat lives on.
 */
import { useQuery } from '@tanstack/react-query';
import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { actorPageId } from '#/core/actor';
import { ForActor } from '#/core/ForActor';
import type { Subject } from '#/features/billing/subject';
import { Drawer } from '#/ui/Drawer';
import { IconButton } from '#/ui/IconButton';
import { KeyboardAvoidingScreen } from '#/ui/KeyboardAvoidingScreen';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { ScreenHeader } from '#/ui/ScreenHeader';
import { useColors } from '#/ui/theme';
import { minTouchTarget, wideScreenBreakpoint } from '#/ui/tokens';
import { Chat } from './chat/Chat';
import { HistoryPanel } from './chat/HistoryPanel';
import { type AssistantTopic, conversationAboutQuery } from './conversations';

type ChatParams = {
  contextKind?: string;
  contextId?: string;
  pageId?: string;
  conversationId?: string;
};

const TOPIC_KINDS = ['SKIN_ANALYSIS', 'PRODUCT_AUTHENTICITY', 'SHARE'] as const;

/**
 * Both parts are needed: 'SHARE' with the id 'a1' gives { kind: 'SHARE', id: 'a1' }, while an
 * unlisted kind or a missing id gives null, a general chat. Taking the kind from the list, not
 * from the address, also narrows its type without a cast.
 */
function topicOf({ contextKind, contextId }: ChatParams): AssistantTopic | null {
  const kind = TOPIC_KINDS.find((each) => each === contextKind);
  return kind && contextId ? { kind, id: contextId } : null;
}

/** Talks with the assistant, in general or about the result that the address names. */
export function AssistantChatScreen() {
  // What the screen was opened with: coming back from a purchase must not begin it anew.
  const [params] = useState(useLocalSearchParams<ChatParams>());
  // A page named in the address goes before the page of the actor, which is used only when the
  // address names none.
  return (
    <ForActor>
      {(actor) => (
        <Conversations
          owner={{ accountId: actor.accountId, pageId: params.pageId ?? actorPageId(actor) }}
          params={params}
        />
      )}
    </ForActor>
  );
}

interface OpenChat {
  /** A new one for each conversation that is opened, so that React mounts it anew. */
  key: number;
  /** Null for a new one, and while an earlier one on the same topic is looked for. */
  id: string | null;
  /**
   * Stays when an earlier conversation is picked from the history, and becomes null with a new
   * chat.
   */
  topic: AssistantTopic | null;
}

function Conversations({ owner, params }: { owner: Subject; params: ChatParams }) {
  const colors = useColors();
  const { t } = useTranslation('scanner');
  const isWide = useWindowDimensions().width >= wideScreenBreakpoint;
  const [hasSidebar, setSidebar] = useState(true);
  const [hasDrawer, setDrawer] = useState(false);
  // An id in the address wins over the topic: the lookup below is then disabled from the start.
  const [chat, setChat] = useState<OpenChat>({
    key: 0,
    id: params.conversationId ?? null,
    topic: topicOf(params),
  });
  const former = useQuery({
    ...conversationAboutQuery(owner, chat.topic),
    enabled: chat.id === null,
  });
  // Null here means that neither the address nor the lookup gave a conversation, so the panel
  // marks no row as current.
  const currentId = chat.id ?? former.data ?? null;

  // Picking the conversation that is already open only closes the drawer. A null id always passes,
  // so asking for a new chat raises the key, say from 3 to 4, even when the open one has not begun
  // yet.
  const turnTo = (id: string | null, topic: AssistantTopic | null) => {
    setDrawer(false);
    if (id === null || id !== currentId) setChat({ key: chat.key + 1, id, topic });
  };
  const panel = (
    <HistoryPanel
      owner={owner}
      currentId={currentId}
      isSidebar={isWide}
      onClose={() => (isWide ? setSidebar(false) : setDrawer(false))}
      onSelect={(id) => turnTo(id, chat.topic)}
      onNew={() => turnTo(null, null)}
    />
  );
  // The choice about the sidebar survives a narrow window: it is ignored there and applies again
  // once the window is wide.
  const isShown = isWide && hasSidebar;
  // A known id stands in for the data of the lookup, which no longer runs then. The id from
  // onBegun is stored only if the key is still the same: a Chat with key 2 that reports after the
  // user has turned to key 3 changes nothing.
  return (
    <KeyboardAvoidingScreen style={{ backgroundColor: colors.background }}>
      <ScreenHeader
        wide
        title={t('assistant.title')}
        onBack={() => goBackOr('/(app)/(scanner)/assistant')}
        leading={
          <IconButton
            icon="menu"
            label={t(isShown ? 'assistant.hideHistory' : 'assistant.openHistory')}
            aria-expanded={isWide ? hasSidebar : undefined}
            onPress={() => (isWide ? setSidebar(!hasSidebar) : setDrawer(true))}
          />
        }
        trailing={<View style={styles.counterweight} />}
      />
      <View style={styles.columns}>
        {isShown && (
          <View style={[styles.sidebar, { borderRightColor: colors.border }]}>{panel}</View>
        )}
        <View style={styles.fill}>
          <Loaded query={chat.id ? { ...former, data: chat.id } : former}>
            {(id) => (
              <Chat
                key={chat.key}
                pageId={owner.pageId}
                conversationId={id}
                topic={chat.topic}
                onBegun={(begun) =>
                  setChat((now) => (now.key === chat.key ? { ...now, id: begun } : now))
                }
              />
            )}
          </Loaded>
        </View>
      </View>
      {!isWide && (
        <Drawer
          visible={hasDrawer}
          label={t('assistant.historyPanelTitle')}
          onClose={() => setDrawer(false)}
        >
          {panel}
        </Drawer>
      )}
    </KeyboardAvoidingScreen>
  );
}

const styles = StyleSheet.create({
  counterweight: { width: 2 * minTouchTarget },
  columns: { flex: 1, flexDirection: 'row' },
  sidebar: { width: 300, borderRightWidth: 1 },
  fill: { flex: 1 },
});
