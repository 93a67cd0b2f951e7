import { router } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { Icon } from '#/ui/Icon';
import { useLostPhoto } from '#/ui/media/lost-photo';
import { PhotoPickerStatus } from '#/ui/media/PhotoPickerStatus';
import { type ScannerPhoto, useImagePicker } from '#/ui/media/use-image-picker';
import { PhotoViewer } from '#/ui/PhotoViewer';
import { RemovablePhoto } from '#/ui/RemovablePhoto';
import { RailArrowOverlay, useHorizontalRail } from '#/ui/rail';
import { RestingRows } from '#/ui/resting-rows';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';
import type { ScanAction } from '../requests';
import { photoKindOf } from './photo-guidance';

/** Where the photos of a scan are taken, chosen, looked at and taken out again. */
export function PhotoIntake({
  action,
  photos,
  max,
  disabled,
  onAdd,
  onRemove,
}: {
  action: ScanAction;
  photos: readonly ScannerPhoto[];
  max: number;
  disabled: boolean;
  onAdd: (photos: ScannerPhoto[]) => void;
  onRemove: (photo: ScannerPhoto) => void;
}) {
  const texts = action === 'SKIN_ANALYSIS' ? 'skinAnalysis' : 'authenticity';
  const { t } = useTranslation('scanner');
  const picker = useImagePicker();
  const isClosed = disabled || picker.picking || photos.length >= max;

  const take = async () => {
    const photo = await picker.captureScannerPhoto();
    if (photo) onAdd([photo]);
  };
  useLostPhoto(take);
  const choose = async () => {
    const chosen = await picker.pickScannerPhotos(max - photos.length);
    if (chosen.length > 0) onAdd(chosen);
  };
  return (
    <View style={styles.intake}>
      {photos.length > 0 ? (
        <>
          <PhotoStrip photos={photos} texts={texts} onRemove={onRemove} />
          <Txt size="sm" color="textSecondary">
            {t(`${texts}.photoCount`, { count: photos.length, max })}
          </Txt>
        </>
      ) : (
        <NoPhoto action={action} />
      )}
      <Txt size="sm" weight="bold">
        {max > 3
          ? t(`${texts}.multiPhotoHint`, { max })
          : t(`${texts}.multiPhotoHintUpTo`, { count: max })}
      </Txt>
      <PhotoPickerStatus {...picker} />
      <View style={styles.buttons}>
        <Button
          compact
          kind="secondary"
          icon="camera-outline"
          title={t('capture.takePhoto')}
          disabled={isClosed}
          onPress={take}
          style={styles.button}
        />
        <Button
          compact
          kind="secondary"
          icon="images-outline"
          title={t('capture.importPhoto')}
          disabled={isClosed}
          onPress={choose}
          style={styles.button}
        />
      </View>
    </View>
  );
}

function PhotoStrip({
  photos,
  texts,
  onRemove,
}: {
  photos: readonly ScannerPhoto[];
  texts: 'skinAnalysis' | 'authenticity';
  onRemove: (photo: ScannerPhoto) => void;
}) {
  const { t } = useTranslation('scanner');
  const { railProps, arrows } = useHorizontalRail();
  const [viewed, setViewed] = useState<number | null>(null);
  return (
    <View>
      <ScrollView {...railProps} contentContainerStyle={styles.strip}>
        <RestingRows rows={photos}>
          {photos.map((photo, index) => (
            <RemovablePhoto
              key={photo.uri}
              uri={photo.uri}
              size={PHOTO_SIZE}
              label={t(`${texts}.viewPhoto`)}
              removeLabel={t(`${texts}.removePhoto`)}
              onPress={() => setViewed(index)}
              onRemove={() => onRemove(photo)}
            />
          ))}
        </RestingRows>
      </ScrollView>
      <RailArrowOverlay {...arrows} />
      <PhotoViewer
        visible={viewed !== null}
        photos={photos.map(({ uri }) => ({ id: null, url: uri }))}
        initialIndex={viewed ?? 0}
        onClose={() => setViewed(null)}
      />
    </View>
  );
}

function NoPhoto({ action }: { action: ScanAction }) {
  const colors = useColors();
  const { t } = useTranslation('scanner');
  const kind = photoKindOf(action);
  return (
    <View style={[styles.none, { borderColor: colors.border, backgroundColor: colors.surface }]}>
      <Icon name="image-outline" size={48} color={colors.textSecondary} />
      <Txt color="textSecondary" center>
        {t('capture.noImage')}
      </Txt>
      <Button
        compact
        kind="ghost"
        title={t('photoExamples.seeButton')}
        onPress={() =>
          router.push({ pathname: '/(app)/(scanner)/photo-examples', params: { kind } })
        }
        style={styles.examples}
      />
    </View>
  );
}

const PHOTO_SIZE = 132;

const styles = StyleSheet.create({
  intake: { gap: spacing.sm },
  strip: { gap: spacing.sm },
  none: {
    minHeight: 200,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
    padding: spacing.md,
    borderWidth: 1,
    borderStyle: 'dashed',
    borderRadius: radius.lg,
  },
  examples: { alignSelf: 'center' },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  button: { flexGrow: 1, alignSelf: 'stretch', paddingHorizontal: spacing.sm },
});
