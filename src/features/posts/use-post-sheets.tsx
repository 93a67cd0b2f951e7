import { router } from 'expo-router';
import { useState } from 'react';
import { type ActiveActor, isWrittenByActor } from '#/core/actor';
import { errorText } from '#/core/errors';
import { createSendingIds } from '#/core/sending-ids';
import { ReactionPicker } from '#/features/reactions/ReactionPicker';
import { nextReaction, withOwnShare, withPostReaction } from '#/features/reactions/reaction-counts';
import type { PostReaction } from '#/features/reactions/reaction-kinds';
import { toggleReaction } from '#/features/reactions/reactions';
import { PhotoViewer } from '#/ui/PhotoViewer';
import { showToast } from '#/ui/toast';
import { useAction } from '#/ui/use-action';
import { CtaMessageForm } from './components/CtaMessageForm';
import { EditPostModal } from './components/EditPostModal';
import type { PostHandlers } from './components/PostCard';
import { measureAnchor, PostMenuSheet } from './components/PostMenuSheet';
import { ShareModal } from './components/ShareModal';
import { changePost, removePost } from './post-changes';
import { maxPostBodyLength } from './post-rules';
import { deletePost, type FullPost, fetchPostEngagement, updatePostBody } from './posts';
import { sharePost } from './shares';

type Sheet = 'photos' | 'reactions' | 'menu' | 'share' | 'edit' | 'message';

/**
 * All that can be done with a post beside opening it: returns the handlers for its card, and the
 * sheets that they open, for the screen to show. What is done shows in every list.
 */
export function usePostSheets(actor: ActiveActor, { onDeleted }: { onDeleted?: () => void } = {}) {
  const [sheet, setSheet] = useState<Sheet | null>(null);
  // Kept while its sheet closes.
  const [post, setPost] = useState<FullPost | null>(null);
  const [photo, setPhoto] = useState(0);
  const [anchor, setAnchor] = useState({ x: 0, y: 0 });
  const [shareIds] = useState(createSendingIds);

  const close = () => setSheet(null);
  /** Meanwhile the person may have closed the sheet and opened another. */
  const closeIf = (done: Sheet) => setSheet((open) => (open === done ? null : open));

  const share = useAction(async ({ id }: FullPost, comment: string) => {
    await sharePost(actor, { id: shareIds.idOf(actor, id, comment), postId: id, comment });
    shareIds.arrived();
    changePost(id, (shown) => ({ ...shown, engagement: withOwnShare(shown.engagement) }));
    closeIf('share');
  });
  const save = useAction(async ({ id }: FullPost, text: string) => {
    const body = await updatePostBody(id, text);
    changePost(id, (shown) => ({ ...shown, body }));
    closeIf('edit');
  });
  const remove = useAction(async ({ id }: FullPost) => {
    await deletePost(id);
    closeIf('menu');
    removePost(id);
    onDeleted?.();
  });

  const show = (next: Sheet, target: FullPost) => {
    for (const action of [share, save, remove]) action.reset();
    setPost(target);
    setSheet(next);
  };
  const handlers: Omit<PostHandlers, 'open'> = {
    openPhoto: (target, index) => {
      setPhoto(index);
      show('photos', target);
    },
    pickReaction: (target) => show('reactions', target),
    react: (target, kind) => void react(target, kind, actor),
    openMenu: (target, event) =>
      measureAnchor(event, (place) => {
        setAnchor(place);
        show('menu', target);
      }),
    share: (target) => show('share', target),
    message: (target) => show('message', target),
  };
  const report = ({ id }: FullPost) => {
    close();
    router.push({
      pathname: '/(app)/(modals)/report/[targetType]/[targetId]/reason',
      params: { targetType: 'post', targetId: id },
    });
  };

  const sheets = post && (
    <>
      <PhotoViewer
        visible={sheet === 'photos'}
        photos={post.media.map(({ url, moderation_action }) => ({
          id: null,
          url,
          moderationAction: moderation_action ?? undefined,
        }))}
        initialIndex={photo}
        onClose={close}
      />
      <ReactionPicker
        visible={sheet === 'reactions'}
        onClose={close}
        onSelect={(kind) => {
          close();
          void react(post, kind, actor);
        }}
      />
      <PostMenuSheet
        visible={sheet === 'menu'}
        anchor={anchor}
        isOwnPost={isWrittenByActor(actor, post)}
        deleting={remove.busy}
        error={remove.error}
        onEdit={() => show('edit', post)}
        onShare={() => show('share', post)}
        onDelete={() => remove.run(post)}
        onReport={() => report(post)}
        onClose={close}
      />
      <ShareModal
        visible={sheet === 'share'}
        submitting={share.busy}
        error={share.error}
        onSubmit={(comment) => share.run(post, comment)}
        onClose={close}
      />
      <EditPostModal
        visible={sheet === 'edit'}
        postId={post.id}
        actor={actor}
        maxLength={maxPostBodyLength(
          post.author_page_id ? 'PAGE' : 'PROFILE',
          post.media.length > 0,
        )}
        saving={save.busy}
        error={save.error}
        onSave={(body) => save.run(post, body)}
        onCancel={close}
      />
      <CtaMessageForm post={post} visible={sheet === 'message'} onClose={close} />
    </>
  );
  return { handlers, sheets };
}

/** Shows the reaction at once. If it is refused, the post shows what is stored. */
async function react({ id, engagement }: FullPost, chosen: PostReaction, actor: ActiveActor) {
  const before = engagement.my_reaction;
  const showReaction = (kind: PostReaction | null, saving?: Promise<unknown>) =>
    changePost(
      id,
      (shown) => ({ ...shown, engagement: withPostReaction(shown.engagement, kind) }),
      saving,
    );
  const saving = toggleReaction('post', id, actor, chosen, before);
  showReaction(nextReaction(before, chosen), saving);
  try {
    await saving;
  } catch (error) {
    showToast(errorText(error), 'danger');
    showReaction(before);
    const stored = await fetchPostEngagement([id], actor).catch(() => null);
    const counts = stored?.[id];
    if (counts) changePost(id, (shown) => ({ ...shown, engagement: counts }));
    // Nobody can read it any more.
    else if (stored) removePost(id);
  }
}
