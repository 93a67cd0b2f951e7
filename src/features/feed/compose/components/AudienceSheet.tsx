/*
 * Shows the sheet in which the author of a post picks who may see it. `isPage` selects one of two
 * lists, and each entry finds its icon and label in `AUDIENCES`. Closed entries stay visible, with
 * the reason as their description, but cannot be pressed. The choice itself lives with the parent,
 * which gets it through `onChoose` before `onClose`.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { BottomSheet } from '#/ui/BottomSheet';
import { Icon } from '#/ui/Icon';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, spacing } from '#/ui/tokens';
import type { PostVisibility } from '../../posts';
import type { Draft } from '../draft';

/**
 * `satisfies` demands an entry for every `PostVisibility`, so a new one fails to compile until it
 * has an icon and a label; `as const` keeps the exact strings for the translation keys.
 */
export const AUDIENCES = {
  MEMBERS: { icon: 'people-outline', label: 'compose.audienceMembers' },
  FRIENDS: { icon: 'people-circle-outline', label: 'compose.audienceFriends' },
  PUBLIC: { icon: 'globe-outline', label: 'compose.audiencePublic' },
} as const satisfies Record<PostVisibility, object>;

/**
 * For a person, public is listed but closed.
 */
const OWN_CHOICES = [
  { audience: 'MEMBERS', about: 'compose.audienceMembersDescription' },
  { audience: 'FRIENDS', about: 'compose.audienceFriendsDescription' },
  { audience: 'PUBLIC', about: 'compose.audiencePublicPagesOnly', closed: true },
] as const;
/**
 * For a page it is the other way round: public is open, members is closed, and friends is not
 * offered.
 */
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
  const colors = useColors();
  const { t } = useTranslation('content');
  return (
    <BottomSheet visible={visible} onClose={onClose} title={t('compose.audienceLabel')}>
      <View>
        {(isPage ? PAGE_CHOICES : OWN_CHOICES).map((choice) => {
          const { audience, about } = choice;
          const { icon, label } = AUDIENCES[audience];
          const isChosen = audience === chosen;
          // Tests whether the key is there, not its value: an entry with `closed: false` would be
          // closed as well.
          const closed = 'closed' in choice;
          return (
            <Tap
              key={audience}
              aria-label={t(label)}
              aria-pressed={isChosen}
              accessibilityHint={t(about)}
              disabled={closed}
              onPress={() => {
                // Public is never reported: the check narrows `audience` to what `onChoose`
                // accepts. It can be pressed only in a page's list, where it just closes the
                // sheet.
                if (audience !== 'PUBLIC') onChoose(audience);
                onClose();
              }}
              style={[styles.row, closed && styles.closed]}
            >
              <Icon name={icon} size={iconSize.lg} color={colors.textPrimary} />
              <View style={styles.words}>
                <Txt weight={isChosen ? 'semibold' : 'regular'}>{t(label)}</Txt>
                <Txt size="sm" color="textSecondary">
                  {t(about)}
                </Txt>
              </View>
              {isChosen && <Icon name="checkmark" size={iconSize.md} color={colors.primary} />}
            </Tap>
          );
        })}
      </View>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    minHeight: 64,
    paddingVertical: spacing.sm,
  },
  closed: { opacity: 0.5 },
  words: { flex: 1, gap: 2 },
});
