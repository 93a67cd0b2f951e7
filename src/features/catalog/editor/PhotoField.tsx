/*
 * Shows the photos of a form in a horizontal rail, each with a way to remove it, followed by a
 * tile that opens the picker for as long as more may be added. The list, the limit and the state
 * of the picker belong to the `photos` object that the parent hands in; this code only calls its
 * `add` and `remove`. What goes wrong while picking is told below the rail.
 */
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, ScrollView, StyleSheet, View } from 'react-native';
import { Icon } from '#/ui/Icon';
import { PhotoPickerStatus } from '#/ui/media/PhotoPickerStatus';
import { resolveStoredImageUrl } from '#/ui/media/stored-media';
import { RemovablePhoto } from '#/ui/RemovablePhoto';
import { RailArrowOverlay, useHorizontalRail } from '#/ui/rail';
import { RestingRows } from '#/ui/resting-rows';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';
import type { EditedPhoto, Photos } from './use-photos';

/**
 * A photo is either a stored one, whose address must be resolved, or one picked just now, which
 * has its own uri. The result also serves as the key in the rail, so it has to differ from photo
 * to photo.
 */
const addressOf = (photo: EditedPhoto) =>
  'stored' in photo ? resolveStoredImageUrl(photo.stored) : photo.image.uri;

/** The photos of a product or range, and where to add some. */
export function PhotoField({ photos, onAdd }: { photos: Photos; onAdd: () => void }) {
  const colors = useColors();
  const { t } = useTranslation('beauty');
  const { railProps, arrows } = useHorizontalRail();
  const { picker } = photos;
  return (
    <View style={styles.field}>
      <View>
        <ScrollView {...railProps} contentContainerStyle={styles.rail}>
          <RestingRows rows={photos.photos}>
            {photos.photos.map((photo) => (
              <RemovablePhoto
                key={addressOf(photo)}
                uri={addressOf(photo)}
                size={SIZE}
                removeLabel={t('addProduct.removePhoto')}
                onRemove={() => photos.remove(photo)}
              />
            ))}
          </RestingRows>
          {photos.canAdd && (
            <Tap
              aria-label={t('addProduct.addPhoto')}
              disabled={picker.picking}
              onPress={() => {
                // Runs before the picker opens, so the parent can react even if no photo gets
                // chosen; the product editor resets its save action here.
                onAdd();
                // Not awaited: progress comes back through `picker.picking`, which disables the
                // tile and shows the spinner.
                void photos.add();
              }}
              style={[styles.photo, styles.add, { borderColor: colors.primaryTintBorder }]}
            >
              {picker.picking ? (
                <ActivityIndicator aria-hidden color={colors.primary} />
              ) : (
                <Icon name="camera-outline" size={iconSize.lg} color={colors.primary} />
              )}
            </Tap>
          )}
        </ScrollView>
        <RailArrowOverlay {...arrows} />
      </View>
      <PhotoError picker={picker} />
    </View>
  );
}

function PhotoError({ picker }: Pick<Photos, 'picker'>) {
  const { t } = useTranslation('beauty');
  const { errorKey } = picker;
  // Two errors are worded by this form itself. Every other state, no error included, is left to
  // the shared status.
  if (errorKey !== 'galleryPermissionDenied' && errorKey !== 'failed') {
    return <PhotoPickerStatus {...picker} />;
  }
  return (
    <Txt size="sm" color="danger" role="alert" aria-live="assertive">
      {t(
        errorKey === 'failed'
          ? 'addProduct.photoProcessingError'
          : 'addProduct.photoPermissionDenied',
      )}
    </Txt>
  );
}

/**
 * Shared by the photos and the tile, which keeps them level in the rail. It may stand below the
 * components because they read it only when they render.
 */
const SIZE = 84;

const styles = StyleSheet.create({
  field: { gap: spacing.xs },
  rail: { gap: spacing.sm },
  photo: { width: SIZE, height: SIZE, borderRadius: radius.md },
  add: { alignItems: 'center', justifyContent: 'center', borderWidth: 1, borderStyle: 'dashed' },
});
