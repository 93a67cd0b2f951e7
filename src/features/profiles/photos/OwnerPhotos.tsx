import { useQuery } from '@tanstack/react-query';
import { useEffect, useEffectEvent } from 'react';
import type { AuthorRef } from '#/core/authors';
import { PhotoViewer } from '#/ui/PhotoViewer';
import { useAction } from '#/ui/use-action';
import { useRowActions } from '#/ui/use-row-actions';
import { deleteFormerPhoto, formerPhotosQuery, type PhotoKind } from './former-photos';

export interface OwnerPhotosProps {
  owner: AuthorRef;
  photos: { avatar_url: string | null; cover_url: string | null };
  /** For whoever may change them: shows another photo, or none. */
  onChoose?: (kind: PhotoKind, photo: string | null) => Promise<unknown>;
}

/** The avatar or cover of a person or Page over the whole screen, with those they had before. */
export function OwnerPhotos({
  owner,
  photos: { avatar_url, cover_url },
  kind,
  onChoose,
  onClose,
}: OwnerPhotosProps & {
  /** Which of them are shown; null for none. */
  kind: PhotoKind | null;
  onClose: () => void;
}) {
  const { data: history, isFetching } = useQuery({
    ...formerPhotosQuery(owner),
    enabled: kind !== null,
  });
  const choose = useAction(
    async (photo: string | null) => {
      if (kind) await onChoose?.(kind, photo);
    },
    { toast: true },
  );
  const removals = useRowActions();

  const current = kind === 'cover' ? cover_url : avatar_url;
  const former = (history ?? []).filter((photo) => photo.kind === kind);
  const photos = [
    ...(current ? [{ id: null, url: current }] : []),
    ...former.map(({ id, photo_url }) => ({ id, url: photo_url })),
  ];
  // Left open, it would appear by itself once there is a photo.
  const isEmpty = kind !== null && !isFetching && photos.length === 0;
  const close = useEffectEvent(onClose);
  useEffect(() => {
    if (isEmpty) close();
  }, [isEmpty]);
  return (
    <PhotoViewer
      visible={kind !== null && photos.length > 0}
      photos={photos}
      onClose={onClose}
      {...(onChoose && {
        onDeleteCurrent: () => choose.run(null),
        onDeleteHistoryItem: (id: string) => removals.run(id, () => deleteFormerPhoto(owner, id)),
        onSetAsCurrent: (id: string) =>
          choose.run(former.find((photo) => photo.id === id)?.photo_url ?? current),
      })}
    />
  );
}
