/*
 * Shows the photo part of the composer in whichever state applies: photos of the product, photos
 * being processed, photos already picked, or an invitation to add some. The draft and the picker
 * belong to the composer, so removing a photo means sending a new list through `change`, and
 * adding one means calling addPhotos. The placeholders share Frame, whose height equals that of
 * the photos.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, ScrollView, StyleSheet, View } from 'react-native';
import { CachedImage } from '#/ui/CachedImage';
import { Icon } from '#/ui/Icon';
import { QueryError } from '#/ui/Loaded';
import { resolveStoredImageUrl } from '#/ui/media/stored-media';
import { RemovablePhoto } from '#/ui/RemovablePhoto';
import { RailArrowOverlay, useHorizontalRail } from '#/ui/rail';
import { RestingRows } from '#/ui/resting-rows';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';
import { MAX_POST_IMAGES } from '../draft';
import type { Composer } from '../use-composer';

/** The photos of the post: those of its product, or those that were picked. */
export function PhotoArea({ composer }: { composer: Composer }) {
  const { t } = useTranslation('content');
  const { draft, picker, productPhotos } = composer;
  // The order of these checks matters. Product photos take precedence even if the draft holds
  // picked ones, and progress hides the picked photos while further ones are processed.
  if (draft.usesProductPhotos) return <ProductPhotos query={productPhotos} />;
  if (picker.progress) {
    return (
      <Frame>
        <Waiting text={t('compose.processingImage')} />
        <Txt size="xs" color="textSecondary">
          {`${picker.progress.done}/${picker.progress.total}`}
        </Txt>
      </Frame>
    );
  }
  if (draft.photos.length > 0) return <PickedPhotos composer={composer} />;
  return (
    <Tap aria-label={t('compose.addImage')} disabled={picker.picking} onPress={composer.addPhotos}>
      <Frame>
        <AddSign text={t('compose.addImage')} />
      </Frame>
    </Tap>
  );
}

function PickedPhotos({ composer }: { composer: Composer }) {
  const colors = useColors();
  const { t } = useTranslation('content');
  // The props and the arrows belong together: railProps must go on the ScrollView that the arrows
  // are meant to move.
  const { railProps, arrows } = useHorizontalRail();
  const { draft, change, picker, addPhotos } = composer;
  // Removal compares objects, not addresses, and builds a new array instead of changing the
  // draft's. The uri serves as key, so it has to be unique within the list. The tile for adding
  // disappears at MAX_POST_IMAGES.
  const { photos } = draft;
  return (
    <View style={styles.block}>
      <View style={styles.toEdge}>
        <ScrollView {...railProps} contentContainerStyle={styles.rail}>
          <RestingRows rows={photos}>
            {photos.map((photo) => (
              <RemovablePhoto
                key={photo.uri}
                uri={photo.uri}
                size={PHOTO_SIZE}
                removeLabel={t('compose.removeImage')}
                onRemove={() => change({ photos: photos.filter((other) => other !== photo) })}
              />
            ))}
          </RestingRows>
          {photos.length < MAX_POST_IMAGES && (
            <Tap
              aria-label={t('compose.addImage')}
              disabled={picker.picking}
              onPress={addPhotos}
              style={[styles.dashed, styles.photo, { borderColor: colors.primaryTintBorder }]}
            >
              <AddSign />
            </Tap>
          )}
        </ScrollView>
        <RailArrowOverlay {...arrows} />
      </View>
      <Txt size="sm" color="textSecondary">
        {t('compose.imageCount', { count: photos.length, max: MAX_POST_IMAGES })}
      </Txt>
    </View>
  );
}

/**
 * These photos are for viewing: there is nothing here to remove or add, as they follow from the
 * chosen product.
 */
function ProductPhotos({ query }: { query: Composer['productPhotos'] }) {
  const colors = useColors();
  const { t } = useTranslation('content');
  if (query.isPending) {
    return (
      <Frame>
        <Waiting text={t('compose.loadingProductPhoto')} />
      </Frame>
    );
  }
  // Tested by the data, not by the error flag, so photos that were loaded before stay visible if a
  // later refetch fails.
  if (!query.data) {
    return <QueryError query={query} />;
  }
  // An empty list is a successful answer and gets a text of its own, not the error with its retry.
  if (query.data.length === 0) {
    return (
      <Frame>
        <Txt size="sm" color="textSecondary" center>
          {t('compose.productPhotoEmpty')}
        </Txt>
      </Frame>
    );
  }
  return (
    <View style={styles.block}>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        style={styles.toEdge}
        contentContainerStyle={styles.rail}
      >
        {query.data.map((url) => (
          <CachedImage
            key={url}
            source={resolveStoredImageUrl(url)}
            style={[styles.photo, { backgroundColor: colors.border }]}
          />
        ))}
      </ScrollView>
      <Txt size="sm" color="textSecondary">
        {t('compose.productPhotoHint')}
      </Txt>
    </View>
  );
}

/**
 * Centres its children and puts the same gap between them.
 */
function Frame({ children }: { children: ReactNode }) {
  const colors = useColors();
  return (
    <View
      style={[
        styles.dashed,
        styles.frame,
        { borderColor: colors.primaryTintBorder, backgroundColor: colors.primaryTint },
      ]}
    >
      {children}
    </View>
  );
}

/**
 * Returns a fragment, so the spinner and the text become direct children of Frame and take its
 * gap. The live region lets a screen reader announce the text without moving focus.
 */
function Waiting({ text }: { text: string }) {
  const colors = useColors();
  return (
    <>
      <ActivityIndicator color={colors.primary} />
      <Txt size="sm" color="textSecondary" aria-live="polite">
        {text}
      </Txt>
    </>
  );
}

/**
 * The small tile at the end of the rail leaves out the text; the Tap around it carries the label
 * for screen readers.
 */
function AddSign({ text }: { text?: string }) {
  const colors = useColors();
  return (
    <>
      <Icon name="add-circle-outline" size={iconSize.xl} color={colors.primary} />
      {text && (
        <Txt weight="semibold" color="primary">
          {text}
        </Txt>
      )}
    </>
  );
}

/**
 * One size for picked photos, product photos, the tile for adding and the height of Frame.
 * Changing it here keeps the states aligned, so the form below does not jump when one replaces
 * another.
 */
const PHOTO_SIZE = 136;

/**
 * `rail` and `toEdge` cancel each other at rest: the negative margin widens the scroll area by
 * spacing.md on both sides and the padding moves the first photo back into line with the form.
 * Change them together.
 */
const styles = StyleSheet.create({
  block: { gap: spacing.sm },
  rail: { gap: spacing.sm, paddingHorizontal: spacing.md },
  // Up to the edge of the screen, so that a cut photo shows that there are more.
  toEdge: { marginHorizontal: -spacing.md },
  photo: { width: PHOTO_SIZE, height: PHOTO_SIZE, borderRadius: radius.md },
  dashed: {
    borderWidth: 1.5,
    borderStyle: 'dashed',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
  },
  // As high as the photos that take its place.
  frame: { height: PHOTO_SIZE, padding: spacing.md, borderRadius: radius.lg },
});
