/*
 * A heart that shows whether the actor has saved the product and switches it on press.
 */
import { useQuery } from '@tanstack/react-query';
import { useTranslation } from 'react-i18next';
import type { StyleProp, ViewStyle } from 'react-native';
import type { ActiveActor } from '#/core/actor';
import { RoundButton } from '#/ui/RoundButton';
import { useAction } from '#/ui/use-action';
import { isSavedQuery, saveProduct } from '../../bookmarks';

export function BookmarkButton({
  productId,
  actor,
  style,
}: {
  productId: string;
  actor: ActiveActor;
  style?: StyleProp<ViewStyle>;
}) {
  const { t } = useTranslation('beauty');
  // Hollow until the answer comes, since a missing value counts as not saved.
  const { data: isSaved = false } = useQuery(isSavedQuery(productId, actor));
  // Sends the wanted state and not a bare "toggle": a hollow heart sends true, a full one false.
  // The button is disabled while this runs, so a second press cannot send a value based on the old
  // state.
  const toggle = useAction(() => saveProduct(productId, actor, !isSaved), {
    toast: true,
    settles: true,
  });
  return (
    <RoundButton
      icon={isSaved ? 'heart' : 'heart-outline'}
      label={t(isSaved ? 'productDetail.unbookmarkLabel' : 'productDetail.bookmarkLabel')}
      aria-pressed={isSaved}
      disabled={toggle.busy}
      onPress={toggle.run}
      style={style}
    />
  );
}
