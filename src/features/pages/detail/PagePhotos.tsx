/*
 * Builds the list for the full-screen viewer from the current photo and the former ones of the
 * same kind, and wires its editing actions. The viewer opens when a kind is set and there is at
 * least one photo.
 */
import { useQuery } from '@tanstack/react-query';
import { PhotoViewer } from '#/ui/PhotoViewer';
import { useAction } from '#/ui/useAction';
import type { Page } from '../page';
import { deleteFormerPhoto, pagePhotoHistoryQuery, setPagePhoto } from '../page-photos';

export type PhotoKind = 'avatar' | 'cover';

/** A Page's avatar or cover over the whole screen, with those it had before. */
export function PagePhotos({
  page,
  kind,
  isEditable,
  onClose,
}: {
  page: Page;
  /** Which of them are shown; null for none. */
  kind: PhotoKind | null;
  isEditable: boolean;
  onClose: () => void;
}) {
  // The history is fetched only once a kind is chosen, not with every Page shown.
  const { data: history } = useQuery({ ...pagePhotoHistoryQuery(page.id), enabled: kind !== null });
  const choose = useAction(
    (photo: string | null) => setPagePhoto(page.id, kind ?? 'avatar', photo),
    { toast: true },
  );
  const remove = useAction((photoId: string) => deleteFormerPhoto(page.id, photoId), {
    toast: true,
  });

  const current = kind === 'cover' ? page.cover_url : page.avatar_url;
  // The history holds avatars and covers together.
  const former = (history ?? []).filter((photo) => photo.kind === kind);
  // The current photo comes first and has the id null, which sets it apart from history entries: a
  // cover with two former ones gives three photos.
  const photos = [
    ...(current ? [{ id: null, url: current }] : []),
    ...former.map(({ id, photo_url }) => ({ id, url: photo_url })),
  ];
  return (
    <PhotoViewer
      visible={kind !== null && photos.length > 0}
      photos={photos}
      onClose={onClose}
      {...(isEditable && {
        onDeleteCurrent: () => choose.run(null),
        onDeleteHistoryItem: (id: string) => remove.run(id),
        // The viewer hands back an id, but setPagePhoto takes an address; an id no longer in the
        // history keeps the current photo.
        onSetAsCurrent: (id: string) =>
          choose.run(former.find((photo) => photo.id === id)?.photo_url ?? current),
      })}
    />
  );
}
