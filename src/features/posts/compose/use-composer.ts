import { useQuery } from '@tanstack/react-query';
import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { type ActiveActor, actorKey } from '#/core/actor';
import { isRefused } from '#/core/errors';
import { useSessionStore } from '#/core/session';
import { resizeToNearestPreset } from '#/ui/media/image-compression';
import { usePhotoPicker } from '#/ui/media/use-photo-picker';
import { hideToast, showToast } from '#/ui/toast';
import { bodyLimit, changeDraft, type Draft, EMPTY_DRAFT, isReady, MAX_POST_IMAGES } from './draft';
import { productPhotosQuery } from './page-shop';
import { abandon, type Delivery, PostInDoubt, publishPost } from './publish';
import { dropUnsentPost, keepUnsentPost, unsentPostOf } from './unsent';

/** How many of the photos to send have arrived. */
export type SendingProgress = { done: number; total: number };

/** The state of the composer, until the post is published. */
export function useComposer(actor: ActiveActor) {
  const { t } = useTranslation('content');
  const author = actor.kind === 'PAGE' ? 'PAGE' : 'PROFILE';
  const { accountId } = actor;
  const owner = actorKey(actor);
  const [unsent] = useState(() => unsentPostOf(owner));
  const [draft, setDraft] = useState<Draft>(unsent?.draft ?? EMPTY_DRAFT);
  const [failure, setFailure] = useState<unknown>(unsent?.error ?? null);
  const [sending, setSending] = useState<SendingProgress | null>(null);
  const [published, setPublished] = useState(false);
  const picker = usePhotoPicker();

  const productPhotos = useQuery({
    ...productPhotosQuery(draft.productId),
    enabled: draft.usesProductPhotos,
  });
  const photos = draft.usesProductPhotos ? (productPhotos.data ?? []) : draft.photos;

  // Kept in a ref, because a post that is being sent outlives this screen.
  const course = useRef<{ open: boolean; sending: boolean; delivery: Delivery }>({
    open: true,
    sending: false,
    delivery: unsent?.delivery ?? {},
  });
  useEffect(() => {
    const now = course.current;
    now.open = true;
    dropUnsentPost(unsent);
    // The message that led here would cover the buttons.
    hideToast();
    return () => {
      now.open = false;
      if (!now.sending) void abandon(now.delivery);
    };
  }, [unsent]);

  const change = (next: Partial<Draft>) => setDraft((last) => changeDraft(last, next, author));

  const addPhotos = async () => {
    setFailure(null);
    const picked = await picker.pick({ limit: MAX_POST_IMAGES - draft.photos.length });
    const added = await picker.prepare(picked, ({ uri, width, height }) =>
      resizeToNearestPreset(uri, width, height),
    );
    setDraft((last) => ({
      ...last,
      photos: [...last.photos, ...added].slice(0, MAX_POST_IMAGES),
    }));
  };

  const canPublish =
    !published && isReady(draft, photos.length) && !(draft.type === 'IMAGE' && picker.progress);

  const publish = async () => {
    const now = course.current;
    if (now.sending || !canPublish) return;
    const isPage = actor.kind === 'PAGE';
    const sent = draft.type === 'IMAGE' ? photos : [];
    const total = draft.usesProductPhotos ? 0 : sent.length;
    now.sending = true;
    picker.clearError();
    setFailure(null);
    setSending({ done: 0, total });
    try {
      await publishPost(
        {
          type: draft.type,
          body: draft.text,
          visibility: isPage ? 'PUBLIC' : draft.audience,
          ctaType: isPage ? draft.ctaType : null,
          ctaProductId: isPage ? draft.productId : null,
          photos: sent,
        },
        {
          actor,
          delivery: now.delivery,
          onProgress: (done) => setSending({ done, total }),
        },
      );
      now.delivery = {};
      setPublished(true);
      if (!now.open) showToast(t('compose.published'));
    } catch (error) {
      setFailure(error);
      if (!now.open && useSessionStore.getState().session?.user.id === accountId) {
        if (isPage && isRefused(String(error))) {
          // No longer on the Page's team: nobody would find it there again.
          void abandon(now.delivery);
          const text = { ...EMPTY_DRAFT, type: draft.type, text: draft.text, photos: draft.photos };
          keepUnsentPost({ owner: accountId, draft: text, delivery: {}, error });
        } else keepUnsentPost({ owner, draft, delivery: now.delivery, error });
        const isInDoubt = error instanceof PostInDoubt;
        showToast(t(isInDoubt ? 'compose.inDoubtForLater' : 'compose.keptForLater'), 'danger');
      }
    }
    now.sending = false;
    setSending(null);
  };

  return {
    draft,
    change,
    limit: bodyLimit(author, draft.type),
    picker,
    addPhotos,
    productPhotos,
    canPublish,
    publish,
    sending,
    published,
    failure,
  };
}

export type Composer = ReturnType<typeof useComposer>;
