import { useState } from 'react';
import { errorText } from '#/core/errors';
import type { ActiveActor } from '#/core/identity';
import { PhotoViewer } from '#/ui/PhotoViewer';
import { showToast } from '#/ui/toast';
import type { PostHandlers } from './components/PostCard';
import { ReactionPicker } from './components/ReactionPicker';
import { type FullPost, fetchPostEngagement } from './posts';
import { nextReaction, type PostEngagement, withPostReaction } from './reaction-counts';
import type { PostReaction } from './reaction-kinds';
import { toggleReaction } from './reactions';

type Sheet = 'photos' | 'reactions';

/**
 * All that can be done with a post beside opening it: answers the handlers for its card, and the
 * sheets that they open, for the screen to show. `update` changes the post wherever it is on screen.
 */
export function usePostSheets(
  actor: ActiveActor,
  { update }: { update: (postId: string, change: (post: FullPost) => FullPost) => void },
) {
  const [sheet, setSheet] = useState<Sheet | null>(null);
  // Kept while its sheet closes.
  const [post, setPost] = useState<FullPost | null>(null);
  const [photo, setPhoto] = useState(0);
  const show = (next: Sheet, target: FullPost) => {
    setPost(target);
    setSheet(next);
  };
  const close = () => setSheet(null);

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
    openMenu: () => undefined,
    share: () => undefined,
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
    </>
  );
  return { handlers, sheets };
}
