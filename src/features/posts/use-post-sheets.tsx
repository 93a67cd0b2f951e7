import { router } from 'expo-router';
import { useState } from 'react';
import { type ActiveActor, isWrittenByActor } from '#/core/actor';
import { errorText } from '#/core/errors';
import { createSendingIds } from '#/core/sending-ids';
import { PhotoViewer } from '#/ui/PhotoViewer';
import { showToast } from '#/ui/toast';
import { ReactionPicker } from '../reactions/ReactionPicker';
import { nextReaction, type PostEngagement, withPostReaction } from '../reactions/reaction-counts';
import type { PostReaction } from '../reactions/reaction-kinds';
import { toggleReaction } from '../reactions/reactions';
import { CtaMessageForm } from './components/CtaMessageForm';
import { EditPostModal } from './components/EditPostModal';
import type { PostHandlers } from './components/PostCard';
import { anchorOf, PostMenuSheet } from './components/PostMenuSheet';
import { ShareModal } from './components/ShareModal';
import { maxPostBodyLength } from './post-rules';
import { deletePost, type FullPost, fetchPostEngagement, updatePostBody } from './posts';
import { sharePost } from './shares';

type Sheet = 'photos' | 'reactions' | 'menu' | 'share' | 'edit' | 'message';

/**
 * All that can be done with a post beside opening it: answers the handlers for its card, and the
 * sheets that they open, for the screen to show. `update` changes the post wherever it is on screen.
 */
export function usePostSheets(
  actor: ActiveActor,
  {
    update,
    remove,
  }: {
    update: (postId: string, change: (post: FullPost) => FullPost) => void;
    /** Takes a deleted post off the screen. */
    remove: (postId: string) => void;
  },
) {
  const [sheet, setSheet] = useState<Sheet | null>(null);
  // Kept while its sheet closes.
  const [post, setPost] = useState<FullPost | null>(null);
  const [photo, setPhoto] = useState(0);
  const [anchor, setAnchor] = useState({ x: 0, y: 0 });
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const [shareIds] = useState(createSendingIds);
  const show = (next: Sheet, target: FullPost) => {
    setError(null);
    setPost(target);
    setSheet(next);
  };
  const close = () => setSheet(null);

  /** Does what the open sheet asked for, and closes it; a failure is told in the sheet. */
  const run = async (work: () => Promise<void>): Promise<boolean> => {
    const asking = sheet;
    setBusy(true);
    setError(null);
    let done = false;
    try {
      await work();
      done = true;
      // Meanwhile the person may have closed it and opened another.
      setSheet((open) => (open === asking ? null : open));
    } catch (failure) {
      setError(errorText(failure));
    }
    setBusy(false);
    return done;
  };

  const setEngagement = (
    postId: string,
    change: (counts: PostEngagement) => PostEngagement | undefined,
  ) =>
    update(postId, (shown) => ({
      ...shown,
      engagement: change(shown.engagement) ?? shown.engagement,
    }));

  const react = async ({ id, engagement: { myReaction } }: FullPost, kind: PostReaction) => {
    setEngagement(id, (counts) => withPostReaction(counts, nextReaction(myReaction, kind)));
    try {
      await toggleReaction('post', id, actor, kind, myReaction);
    } catch (error) {
      showToast(errorText(error), 'danger');
      const stored = await fetchPostEngagement([id], actor).catch(() => null);
      setEngagement(id, (counts) => (stored ? stored[id] : withPostReaction(counts, myReaction)));
    }
  };

  const handlers: Omit<PostHandlers, 'open'> = {
    openPhoto: (target, index) => {
      setPhoto(index);
      show('photos', target);
    },
    pickReaction: (target) => show('reactions', target),
    react: (target, kind) => void react(target, kind),
    openMenu: (target, event) => {
      setAnchor(anchorOf(event));
      show('menu', target);
    },
    share: (target) => show('share', target),
    message: (target) => show('message', target),
  };

  const share = ({ id }: FullPost, comment: string) =>
    run(async () => {
      await sharePost(actor, { id: shareIds.idOf(actor, id, comment), postId: id, comment });
      shareIds.arrived();
      setEngagement(id, (counts) => ({
        ...counts,
        shareCount: counts.shareCount + 1,
        sharedByMe: true,
      }));
    });
  const save = ({ id }: FullPost, text: string) =>
    run(async () => {
      const body = await updatePostBody(id, text);
      update(id, (shown) => ({ ...shown, body }));
    });
  const drop = ({ id }: FullPost) =>
    run(async () => {
      await deletePost(id);
      remove(id);
    });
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
        photos={post.media.map(({ url, moderationAction }) => ({
          id: null,
          url,
          moderationAction: moderationAction ?? undefined,
        }))}
        initialIndex={photo}
        onClose={close}
      />
      <ReactionPicker
        visible={sheet === 'reactions'}
        onClose={close}
        onSelect={(kind) => {
          close();
          void react(post, kind);
        }}
      />
      <PostMenuSheet
        visible={sheet === 'menu'}
        anchor={anchor}
        isOwnPost={isWrittenByActor(actor, post)}
        deleting={busy}
        error={error}
        onEdit={() => show('edit', post)}
        onShare={() => show('share', post)}
        onDelete={() => drop(post)}
        onReport={() => report(post)}
        onClose={close}
      />
      <ShareModal
        visible={sheet === 'share'}
        submitting={busy}
        error={error}
        onSubmit={(comment) => share(post, comment)}
        onClose={close}
      />
      <EditPostModal
        visible={sheet === 'edit'}
        initialBody={post.body ?? ''}
        maxLength={maxPostBodyLength(
          post.author_page_id ? 'PAGE' : 'PROFILE',
          post.media.length > 0,
        )}
        saving={busy}
        error={error}
        onSave={(body) => save(post, body)}
        onCancel={close}
      />
      <CtaMessageForm post={post} visible={sheet === 'message'} onClose={close} />
    </>
  );
  return { handlers, sheets };
}
