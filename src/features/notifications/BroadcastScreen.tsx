/*
 * Shows one broadcast message with its time, loaded by the id in the route. When the query gives
 * null, an empty state takes the place of the card. A message of type ADMIN_REMINDER also gets a
 * button that leads to the settings of the identity in use, which is why the active actor is read
 * beside the query.
 */
import { useQuery } from '@tanstack/react-query';
import { router, useLocalSearchParams } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { type ActiveActor, useActiveActor } from '#/core/actor';
import { Button } from '#/ui/Button';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { RelativeTime } from '#/ui/RelativeTime';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';
import { broadcastQuery } from './broadcast';

/** Opens the settings in which the acting identity completes its details. */
function completeDetails(actor: ActiveActor) {
  // A Page is completed on its own manage screen, so that route needs the Page's id, while the
  // settings of a person are one fixed address.
  if (actor.kind === 'PAGE') {
    router.push({ pathname: '/(app)/page/[id]/manage', params: { id: actor.pageId } });
  } else {
    router.push('/(app)/(me)/settings');
  }
}

export function BroadcastScreen() {
  const colors = useColors();
  const { t } = useTranslation('notifications');
  const { id } = useLocalSearchParams<{ id: string }>();
  // There may be no actor. The message is still shown then, but without the reminder's button,
  // because completeDetails must know the kind of actor to choose between its two screens.
  const actor = useActiveActor();
  // The id is part of the query key, so each broadcast has its own cache entry.
  const query = useQuery(broadcastQuery(id));
  return (
    <Screen
      title={t('adminBroadcast.title')}
      onBack={() => goBackOr('/(app)/(notifications)/notifications')}
    >
      <Loaded query={query}>
        {(broadcast) =>
          broadcast ? (
            <>
              <View
                style={[
                  styles.card,
                  { backgroundColor: colors.surface, borderColor: colors.border },
                ]}
              >
                <Txt>{broadcast.message}</Txt>
                <RelativeTime iso={broadcast.created_at} />
              </View>
              {broadcast.type === 'ADMIN_REMINDER' && actor && (
                <Button
                  icon="create-outline"
                  title={t('adminBroadcast.completeNow')}
                  onPress={() => completeDetails(actor)}
                />
              )}
            </>
          ) : (
            <EmptyState icon="mail-open-outline" title={t('adminBroadcast.error')} />
          )
        }
      </Loaded>
    </Screen>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.sm, padding: spacing.md, borderWidth: 1, borderRadius: radius.lg },
});
