/*
 * Shows the writer's avatar and name above a pill that opens the audience sheet. The choice itself
 * lives in the draft: it comes in as `audience` and goes out through onChange, while this row
 * keeps just whether the sheet is open. Name and picture come from the actor for a Page and from a
 * profile query for an account.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import type { ActiveActor } from '#/core/actor';
import { profileQuery } from '#/features/profiles/profile';
import { Avatar } from '#/ui/Avatar';
import { Icon } from '#/ui/Icon';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, radius, spacing } from '#/ui/tokens';
import type { Draft } from '../draft';
import { AUDIENCES, AudienceSheet } from './AudienceSheet';

/** Who writes, and for whom. */
export function AuthorRow({
  actor,
  audience,
  onChange,
}: {
  actor: ActiveActor;
  audience: Draft['audience'];
  onChange: (audience: Draft['audience']) => void;
}) {
  const colors = useColors();
  const { t } = useTranslation('content');
  const [choosing, setChoosing] = useState(false);
  const { name, avatar, id } = useWriter(actor);
  const isPage = actor.kind === 'PAGE';
  // A Page's post is shown as PUBLIC whatever the draft holds; the draft's own value is not
  // touched. Pill and sheet both use this result, so they agree.
  const shown = isPage ? 'PUBLIC' : audience;
  const { icon, label } = AUDIENCES[shown];
  return (
    <View style={styles.row}>
      <Avatar uri={avatar} name={name} seed={id} />
      <View style={styles.words}>
        <Txt weight="semibold" numberOfLines={1}>
          {name}
        </Txt>
        <Tap
          aria-label={t('compose.audienceLabel')}
          accessibilityValue={{ text: t(label) }}
          onPress={() => setChoosing(true)}
          style={styles.target}
        >
          <View
            style={[
              styles.pill,
              { borderColor: colors.primaryTintBorder, backgroundColor: colors.primaryTint },
            ]}
          >
            <Icon name={icon} size={iconSize.sm} color={colors.primary} />
            <Txt size="sm" weight="medium">
              {t(label)}
            </Txt>
            <Icon name="chevron-down" size={14} color={colors.primary} />
          </View>
        </Tap>
      </View>
      <AudienceSheet
        visible={choosing}
        isPage={isPage}
        chosen={shown}
        onChoose={onChange}
        onClose={() => setChoosing(false)}
      />
    </View>
  );
}

/**
 * Hooks may not be called conditionally, so the query is set up for Pages too and switched off by
 * `enabled`.
 */
function useWriter(actor: ActiveActor) {
  const { data: me } = useQuery({
    ...profileQuery(actor.accountId),
    enabled: actor.kind === 'ACCOUNT',
  });
  // Until the profile has loaded, an account has an empty name and no picture, but its id already
  // seeds the avatar.
  return actor.kind === 'PAGE'
    ? { name: actor.pageName, avatar: actor.pageAvatarUrl, id: actor.pageId }
    : { name: me?.display_name ?? '', avatar: me?.avatar_url, id: actor.accountId };
}

const PILL_HEIGHT = 28;
/**
 * Padding above and below that raises the pill to minTouchTarget; the equal negative margin
 * cancels it in the layout. With a target of 44 it would be 8, as (44 - 28) / 2.
 */
const PILL_ROOM = (minTouchTarget - PILL_HEIGHT) / 2;

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  words: { flex: 1, gap: spacing.xs },
  // The touch area is larger than what is drawn.
  target: {
    alignSelf: 'flex-start',
    paddingVertical: PILL_ROOM,
    marginVertical: -PILL_ROOM,
    borderRadius: radius.full,
  },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.xs,
    minHeight: PILL_HEIGHT,
    paddingHorizontal: 10,
    borderWidth: 1,
    borderRadius: radius.full,
  },
});
