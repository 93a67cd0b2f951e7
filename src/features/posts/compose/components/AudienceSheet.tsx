/*
 * Offers the audiences of a post in a bottom sheet, with one list for a person and another for a
 * Page. Each choice becomes an action that reports the audience, if it may be stored, and then
 * closes the sheet.
 */
import { useTranslation } from 'react-i18next';
import type { PostVisibility } from '#/features/posts/posts';
import { ActionList } from '#/ui/ActionList';
import { BottomSheet } from '#/ui/BottomSheet';
import type { Draft } from '../draft';

/**
 * Shared with AuthorRow, so the pill and the sheet show the same icon and label.
 */
export const AUDIENCES = {
  MEMBERS: { icon: 'people-outline', label: 'compose.audienceMembers' },
  FRIENDS: { icon: 'people-circle-outline', label: 'compose.audienceFriends' },
  PUBLIC: { icon: 'globe-outline', label: 'compose.audiencePublic' },
} as const satisfies Record<PostVisibility, object>;

/**
 * An entry with `closed` is listed but disabled, and its text tells why. The mere presence of the
 * key counts, not its value.
 */
const OWN_CHOICES = [
  { audience: 'MEMBERS', about: 'compose.audienceMembersDescription' },
  { audience: 'FRIENDS', about: 'compose.audienceFriendsDescription' },
  { audience: 'PUBLIC', about: 'compose.audiencePublicPagesOnly', closed: true },
] as const;
const PAGE_CHOICES = [
  { audience: 'PUBLIC', about: 'compose.audiencePublicDescription' },
  { audience: 'MEMBERS', about: 'compose.audienceMembersPagesUnavailable', closed: true },
] as const;

export function AudienceSheet({
  visible,
  isPage,
  chosen,
  onChoose,
  onClose,
}: {
  visible: boolean;
  isPage: boolean;
  chosen: PostVisibility;
  onChoose: (audience: Draft['audience']) => void;
  onClose: () => void;
}) {
  const { t } = useTranslation('content');
  const actions = (isPage ? PAGE_CHOICES : OWN_CHOICES).map((choice) => {
    const { audience, about } = choice;
    return {
      icon: AUDIENCES[audience].icon,
      label: t(AUDIENCES[audience].label),
      subtitle: t(about),
      selected: audience === chosen,
      disabled: 'closed' in choice,
      // PUBLIC is not passed on: for a Page, pressing it just closes the sheet and leaves the
      // draft's audience as it was.
      onPress: () => {
        if (audience !== 'PUBLIC') onChoose(audience);
        onClose();
      },
    };
  });
  return (
    <BottomSheet visible={visible} onClose={onClose} title={t('compose.audienceLabel')}>
      <ActionList actions={actions} />
    </BottomSheet>
  );
}
