/*
 * Collects a star rating and an optional text, stores them as a review and then leaves the screen.
 * Publishing writes first, then marks the cached reviews and products as outdated, and goes back
 * last. Someone who manages the shop in question is sent away as soon as that is known.
 */
import type { Href } from 'expo-router';
import { useNavigation } from 'expo-router';
import { useEffect, useEffectEvent, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import type { ActiveActor } from '#/core/actor';
import { queryClient } from '#/core/query';
import { createSendingIds } from '#/core/sending-ids';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { Tap } from '#/ui/Tap';
import { TextField } from '#/ui/TextField';
import { Txt } from '#/ui/Txt';
import { minTouchTarget } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { REVIEW_MAX_LENGTH, type ReviewTarget, writeReview } from './reviews';
import { useManagesPage } from './use-manages-page';

/** Stars and a few words about a shop or product. */
export function ReviewForm({
  actor,
  target,
  shopId,
  title,
  parent,
}: {
  actor: ActiveActor;
  target: ReviewTarget;
  shopId: string | null | undefined;
  title: string;
  parent: Href;
}) {
  const { t } = useTranslation('beauty');
  // Starts at five and can only be set from 1 to 5, so a review can be published without touching
  // the stars and never carries a zero.
  const [rating, setRating] = useState(5);
  const [text, setText] = useState('');
  // Created once per mount and kept across attempts, so that a retry asks the same object for its
  // id.
  const [ids] = useState(createSendingIds);

  const leave = () => goBackOr(parent);
  // Nobody reviews their own shop.
  const isOwnShop = useManagesPage(shopId, actor);
  // An effect event sees the latest parent without being a dependency, so the effect reruns only
  // when isOwnShop changes and not on each render.
  const leaveOwnShop = useEffectEvent(leave);
  useEffect(() => {
    if (isOwnShop) leaveOwnShop();
  }, [isOwnShop]);

  const navigation = useNavigation();
  // Text that is empty after trimming is stored as null, a review of stars alone. Each key matches
  // as a prefix, so ['reviews'] reaches every query whose key starts with it, and the refetches
  // are not waited for. The focus check matters when the user has moved on during the upload:
  // going back then would close a different screen.
  const publish = useAction(async () => {
    const body = text.trim() || null;
    await writeReview(actor, target, { id: ids.idOf(rating, body), rating, body });
    for (const key of ['reviews', 'product', 'products']) {
      void queryClient.invalidateQueries({ queryKey: [key] });
    }
    if (navigation.isFocused()) leave();
  });
  // With a rating of 3 the first three stars are filled, but only the third counts as pressed for
  // a screen reader.
  return (
    <Screen
      title={title}
      onBack={leave}
      footer={
        <>
          <ErrorTooltip message={publish.error} />
          <Button
            title={t(publish.busy ? 'newReview.submitting' : 'newReview.submitButton')}
            aria-label={t('newReview.submitButtonLabel')}
            busy={publish.busy}
            onPress={publish.run}
          />
        </>
      }
    >
      <View>
        <Txt size="sm" weight="semibold">
          {t('newReview.ratingLabel')}
        </Txt>
        <View style={styles.stars}>
          {[1, 2, 3, 4, 5].map((value) => (
            <Tap
              key={value}
              aria-label={t('newReview.starLabel', { value })}
              aria-pressed={value === rating}
              onPress={() => setRating(value)}
              style={styles.star}
            >
              <Txt size="xxl" color="warning">
                {value <= rating ? '★' : '☆'}
              </Txt>
            </Tap>
          ))}
        </View>
      </View>
      <TextField
        multiline
        label={t('newReview.bodyLabel')}
        aria-label={t('newReview.bodyAccessibilityLabel')}
        placeholder={t('newReview.bodyPlaceholder')}
        value={text}
        maxLength={REVIEW_MAX_LENGTH}
        onChangeText={setText}
      />
    </Screen>
  );
}

const styles = StyleSheet.create({
  stars: { flexDirection: 'row' },
  star: { minWidth: minTouchTarget, minHeight: minTouchTarget, alignItems: 'center' },
});
