/*
 * Lets a Page choose the button of its post and, for BUY_NOW, the product behind it. The Page's
 * standing decides which types are locked; a locked type can still be pressed, which records it in
 * `refused` so that the reason can be shown. Accepted choices go into the draft through onChange
 * as partial changes.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { errorText } from '#/core/errors';
import { POST_CTA_TYPES, type PostCtaType, postCtaLockReason } from '#/features/posts/post-rules';
import { Chip } from '#/ui/Chip';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { ToggleRow } from '#/ui/ToggleRow';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import type { Draft } from '../draft';
import { pageStandingQuery } from '../page-shop';
import { LockedChip } from './LockedChip';
import { ProductRail } from './ProductRail';

/** The button that a Page's post carries, and the product that it sells. */
export function CtaChoice({
  pageId,
  draft,
  onChange,
}: {
  pageId: string;
  draft: Draft;
  onChange: (change: Partial<Draft>) => void;
}) {
  const { t } = useTranslation('content');
  const standing = useQuery(pageStandingQuery(pageId));
  const [refused, setRefused] = useState<PostCtaType | null>(null);

  // Until the standing has loaded, the category is undefined and the tier counts as FREE, so a
  // type may look locked at first and open up later.
  const lockOf = (type: PostCtaType) =>
    postCtaLockReason(type, standing.data?.category, standing.data?.subscription_tier ?? 'FREE');
  // Clears the earlier refusal, so its message does not linger beside a valid choice.
  const choose = (ctaType: PostCtaType | null) => {
    setRefused(null);
    onChange({ ctaType });
  };
  // If the standing could not be loaded, the press also tries again.
  const refuse = (type: PostCtaType) => {
    setRefused(type);
    if (standing.isError) void standing.refetch();
  };
  // Worked out on each render from the current standing, not stored at the press. A press during
  // loading shows nothing at first; when the data arrives, the reason appears, or nothing if the
  // type turned out to be open. A failed load shows its own error, since the lock then rests on
  // assumed values.
  const refusal = () => {
    const reason = refused && lockOf(refused);
    if (!reason) return null;
    // Not known yet.
    if (standing.isPending) return null;
    if (!standing.data) return errorText(standing.error);
    return t(
      reason === 'SUBSCRIPTION' ? 'compose.ctaLockedSubscription' : 'compose.ctaLockedCategory',
    );
  };

  return (
    <View style={styles.block}>
      <View>
        <Txt size="sm" weight="semibold">
          {t('compose.ctaLabel')}
        </Txt>
        <Txt size="sm" color="textSecondary">
          {t('compose.ctaHint')}
        </Txt>
      </View>
      <View style={styles.chips}>
        <Chip
          label={t('compose.ctaNone')}
          selected={draft.ctaType === null}
          onPress={() => choose(null)}
        />
        {POST_CTA_TYPES.map((type) => {
          const label = t(`compose.cta.${type}`);
          return lockOf(type) ? (
            <LockedChip key={type} label={label} onPress={() => refuse(type)} />
          ) : (
            <Chip
              key={type}
              label={label}
              selected={draft.ctaType === type}
              onPress={() => choose(type)}
            />
          );
        })}
      </View>
      <ErrorTooltip message={refusal()} />
      {draft.ctaType === 'BUY_NOW' && (
        <ProductRail
          pageId={pageId}
          chosen={draft.productId}
          onChoose={(productId) => onChange({ productId })}
        />
      )}
      {draft.productId && (
        <ToggleRow
          title={t('compose.useProductPhotoLabel')}
          value={draft.usesProductPhotos}
          onChange={(usesProductPhotos) => onChange({ usesProductPhotos })}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  block: { gap: spacing.sm },
  chips: { flexDirection: 'row', flexWrap: 'wrap', columnGap: spacing.sm },
});
