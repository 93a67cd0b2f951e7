/*
 * Shows a post, its comments as a foldable list, and the composer below them. Comments arrive flat
 * from useDiscussion, are built into a tree, and are flattened again to the rows that are
 * unfolded. Replying, editing, folding and the menu are states held here, since rows may be
 * unmounted while scrolling. Changes reported by the realtime subscription, sent comments and
 * deletions all lead to reload, and a new comment is scrolled to after the list has taken it in.
 */
import { router, useNavigation } from 'expo-router';
import { type Dispatch, type SetStateAction, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { FlatList, StyleSheet, type TextInput, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { type ActiveActor, authorRef, isWrittenByActor } from '#/core/actor';
import { authorKey } from '#/core/authors';
import { useRealtimeRefresh } from '#/core/realtime';
import { startOrRequestConversation } from '#/features/messaging/start';
import type { PostHandlers } from '#/features/posts/components/PostCard';
import type { FullPost } from '#/features/posts/posts';
import { Loaded } from '#/ui/Loaded';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { spacing, webContentMaxWidth } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { buildCommentTree, flattenVisibleTree } from '../comment-tree';
import type { DiscussedComment } from '../discussion';
import { useDiscussion } from '../use-discussion';
import { CommentComposer } from './CommentComposer';
import { CommentEditor } from './CommentEditor';
import { CommentMenu } from './CommentMenu';
import { type CommentHandlers, CommentRow } from './CommentRow';
import { DetailCard } from './DetailCard';

/** As many ids as a realtime filter takes. */
const WATCHED_TARGETS = 100;

/** A post and its comments, live. `onNews` is called when the post's numbers may have changed. */
export function Discussion({
  post,
  actor,
  handlers,
  typed,
  setTyped,
  onNews,
}: {
  post: FullPost;
  actor: ActiveActor;
  handlers: Omit<PostHandlers, 'open'>;
  /** The comment that is being written. */
  typed: string;
  /**
   * The composer passes an updater function, so a plain callback taking a string would not do.
   */
  setTyped: Dispatch<SetStateAction<string>>;
  onNews: () => void;
}) {
  const colors = useColors();
  const insets = useSafeAreaInsets();
  const { t } = useTranslation('interactions');
  const { width } = useWindowDimensions();
  // Wide windows split the space beyond webContentMaxWidth between both sides; narrow ones fall
  // back to spacing.md. List and footer share the value, which keeps them aligned.
  const margin = Math.max(spacing.md, (width - webContentMaxWidth) / 2);

  const { query, comments, authors, friends, react } = useDiscussion(post.id, actor);
  // Ids of unfolded comments. Changes always make a new Set, because React would not notice one
  // altered in place.
  const [expanded, setExpanded] = useState<ReadonlySet<string>>(new Set());
  const [replyTo, setReplyTo] = useState<DiscussedComment | null>(null);
  // Holds the draft beside the id, so one comment at most is edited at a time and opening another
  // replaces the draft.
  const [editing, setEditing] = useState<{ id: string; text: string } | null>(null);
  // Kept while the menu closes.
  const [chosen, setChosen] = useState<DiscussedComment | null>(null);
  // Separate from chosen, so the sheet can close while its comment is still there to show.
  const [menuOpen, setMenuOpen] = useState(false);
  const input = useRef<TextInput>(null);
  const list = useRef<FlatList>(null);
  /** A new comment stands last: the list scrolls there once it has been read. */
  const showsLast = useRef(false);
  /** A new reply stands below its comment. */
  const [newReply, setNewReply] = useState<string | null>(null);

  // Reads the comments again and tells the caller, whose post numbers may be out of date as well.
  const reload = () => {
    void query.refetch();
    onNews();
  };
  // The post is a target too, as it gets reactions of its own. With 99 comments there are 100
  // targets and the filter is used; with 100 comments there are 101, and reactions are watched
  // without a filter. In the filter the array turns into ids separated by commas.
  const targets = [post.id, ...comments.map(({ id }) => id)];
  useRealtimeRefresh(
    `post-${post.id}`,
    [
      { table: 'comments', filter: `post_id=eq.${post.id}` },
      { table: 'shares', filter: `post_id=eq.${post.id}` },
      {
        table: 'reactions',
        filter: targets.length > WATCHED_TARGETS ? undefined : `target_id=in.(${targets})`,
      },
    ],
    reload,
  );

  const [messaging, setMessaging] = useState<string | null>(null);
  const navigation = useNavigation();
  const message = useAction(
    async (accountId: string) => {
      // Set before waiting, so the row can show its progress. It is not cleared afterwards; rows
      // get null as soon as the action is no longer busy.
      setMessaging(accountId);
      const { kind, id } = await startOrRequestConversation(accountId);
      // Opening can take a while. Someone who has moved to another screen meanwhile is not pulled
      // into the conversation, and a result of another kind opens nothing.
      if (kind === 'conversation' && navigation.isFocused()) {
        router.push({ pathname: '/(app)/(messages)/[id]', params: { id } });
      }
    },
    { toast: true },
  );

  const commentHandlers: CommentHandlers = {
    reply: (comment) => {
      // The target is set before the focus moves; the list's onLayout then scrolls to it when the
      // keyboard changes the list's height.
      setReplyTo(comment);
      input.current?.focus();
    },
    openMenu: (comment) => {
      setChosen(comment);
      setMenuOpen(true);
    },
    // From {a, b}, toggling a gives {b}, and toggling it again gives {b, a}. Ids of deeper
    // comments stay in the set, so a thread opens again as it was left.
    toggleReplies: ({ id }) =>
      setExpanded(
        (last) => new Set(last.has(id) ? [...last].filter((o) => o !== id) : [...last, id]),
      ),
    react: (comment, kind) => void react(comment, kind),
    message: (accountId) => void message.run(accountId),
  };
  // The list and scrollTo use these same rows, so an index found here fits what the list was given
  // in this render.
  const rows = flattenVisibleTree(buildCommentTree(comments), expanded);
  const scrollTo = (commentId: string) => {
    // The index is -1 for a comment that is folded away or not loaded, and then nothing scrolls.
    const index = rows.findIndex(({ id }) => id === commentId);
    // Puts the row about a third of the way down the visible area. The list has no getItemLayout,
    // so a row that is not yet measured can't be reached this way; the empty onScrollToIndexFailed
    // lets that pass without an error.
    if (index >= 0) list.current?.scrollToIndex({ index, viewPosition: 0.3 });
  };
  // The names of authors come after the comments.
  const repliedTo = replyTo && authors[authorKey(authorRef(replyTo))];

  return (
    <>
      <FlatList
        ref={list}
        onContentSizeChange={(_, height) => {
          // The full content height as offset leads to the end of the list. The flag is then
          // cleared, so later growth, such as someone else's comment, does not move the reader.
          if (showsLast.current) list.current?.scrollToOffset({ offset: height });
          showsLast.current = false;
        }}
        // The keyboard must not cover the comment that is replied to.
        onLayout={() => replyTo && scrollTo(replyTo.id)}
        onScrollToIndexFailed={() => undefined}
        data={rows}
        keyExtractor={({ id }) => id}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[styles.list, { paddingHorizontal: margin }]}
        ListHeaderComponent={
          <View style={styles.top}>
            <DetailCard
              post={post}
              actor={actor}
              handlers={handlers}
              onPressComments={() => input.current?.focus()}
            />
            <Txt heading={2} weight="semibold">
              {t('postDetail.commentsTitle')}
            </Txt>
          </View>
        }
        ListEmptyComponent={
          <Loaded query={query}>
            {() => <EmptyState icon="chatbubbles-outline" title={t('postDetail.emptyComments')} />}
          </Loaded>
        }
        renderItem={({ item }) => (
          <CommentRow
            comment={item}
            author={authors[authorKey(authorRef(item))]}
            expanded={expanded.has(item.id)}
            isFriend={!!item.author_account_id && friends.includes(item.author_account_id)}
            messaging={message.busy ? messaging : null}
            handlers={commentHandlers}
            onLayout={
              item.id === newReply
                ? () => {
                    // Waits for the layout because the row has no position before it. Clearing
                    // newReply afterwards takes the handler away, so later layouts of the row
                    // don't scroll again.
                    scrollTo(item.id);
                    setNewReply(null);
                  }
                : undefined
            }
            editor={
              editing !== null && editing.id === item.id ? (
                <CommentEditor
                  commentId={item.id}
                  text={editing.text}
                  onChangeText={(text) => setEditing({ id: item.id, text })}
                  onCancel={() => setEditing(null)}
                  onOpen={() => scrollTo(item.id)}
                  onSaved={() => {
                    // Meanwhile another comment may have been opened to be changed.
                    setEditing((now) => (now?.id === item.id ? null : now));
                    // A changed text leaves the post's numbers as they were, so the comments are
                    // read again without calling onNews.
                    void query.refetch();
                  }}
                />
              ) : undefined
            }
          />
        )}
      />
      <View
        style={[
          styles.footer,
          {
            borderTopColor: colors.border,
            paddingHorizontal: margin,
            paddingBottom: insets.bottom + spacing.sm,
          },
        ]}
      >
        <CommentComposer
          postId={post.id}
          actor={actor}
          text={typed}
          setText={setTyped}
          inputRef={input}
          shownIds={comments.map(({ id }) => id)}
          replyTo={
            replyTo && {
              commentId: replyTo.id,
              authorName: repliedTo?.name ?? t('postDetail.unknownAuthor'),
              authorHandle: repliedTo?.handle,
            }
          }
          onCancelReply={() => setReplyTo(null)}
          onSent={(commentId, parentId) => {
            // A reply would stay hidden under a folded parent, so the parent is unfolded first;
            // adding an id that is already in the set changes nothing.
            if (parentId) {
              setExpanded((last) => new Set([...last, parentId]));
              // State, not a ref, because the row must be rendered with its onLayout handler.
              setNewReply(commentId);
            } else {
              // A ref is enough here: it is read when the content grows, and nothing drawn depends
              // on it.
              showsLast.current = true;
            }
            // Not where the next reply has been begun.
            setReplyTo((now) => (now?.id === parentId ? null : now));
            // Comes after the scroll marks are set, so they are in place when the new comment
            // arrives with the list.
            reload();
          }}
        />
      </View>
      {chosen && (
        <CommentMenu
          visible={menuOpen}
          comment={chosen}
          isOwn={isWrittenByActor(actor, chosen)}
          onClose={() => setMenuOpen(false)}
          onEdit={() => setEditing({ id: chosen.id, text: chosen.body })}
          onDeleted={reload}
        />
      )}
    </>
  );
}

/**
 * Horizontal padding and the bottom inset are missing here because they depend on the window and
 * are added while rendering.
 */
const styles = StyleSheet.create({
  list: { paddingVertical: spacing.md },
  top: { gap: spacing.md, paddingBottom: spacing.sm },
  footer: { borderTopWidth: 1, paddingTop: spacing.sm },
});
