import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { CachedImage } from '#/ui/CachedImage';
import { Icon } from '#/ui/Icon';
import { IconButton } from '#/ui/IconButton';
import { resolveSignedImageUrl } from '#/ui/media/stored-media';
import { goBackOr } from '#/ui/navigation';
import { PhotoViewer } from '#/ui/PhotoViewer';
import { Screen } from '#/ui/Screen';
import { Tap } from '#/ui/Tap';
import { useColors } from '#/ui/theme';
import { radius } from '#/ui/tokens';
import { DeleteScanSheet } from '../history/DeleteScanSheet';
import type { ScanAction } from '../requests';
import type { SharedScanResult } from '../shared-scan';
import { SharedResultBanner } from './SharedResultBanner';

export const leaveResult = (shared?: SharedScanResult) =>
  goBackOr(
    shared
      ? { pathname: '/(app)/page/[id]/manage/pro-space', params: { id: shared.viewerPageId } }
      : '/(app)/(scanner)/hub',
  );

/** The frame of every scan's result, one's own or one that was shared with a Page. */
export function ScanResultScreen({
  action,
  scanId,
  shared,
  title,
  photos,
  children,
}: {
  action: ScanAction;
  /** Of one's own scan, which can be deleted. */
  scanId?: string;
  shared?: SharedScanResult;
  title: string;
  /**
   * Their addresses, none until they are known; null for a result without photos. The first is shown, the
   * others can be leafed to.
   */
  photos: readonly string[] | null;
  children: ReactNode;
}) {
  const { t } = useTranslation('common');
  const [isDeleting, setDeleting] = useState(false);
  return (
    <Screen
      title={title}
      onBack={() => leaveResult(shared)}
      trailing={
        scanId && (
          <IconButton
            icon="trash-outline"
            color="danger"
            label={t('delete')}
            onPress={() => setDeleting(true)}
          />
        )
      }
    >
      {shared && <SharedResultBanner shared={shared} />}
      {photos && <ResultPhotos action={action} photos={photos} />}
      {children}
      {scanId && (
        <DeleteScanSheet
          scan={isDeleting ? { action, id: scanId } : null}
          onClose={() => setDeleting(false)}
          onDeleted={leaveResult}
        />
      )}
    </Screen>
  );
}

/** Has its place before the photo is there: what stands below doesn't move. */
function ResultPhotos({ action, photos }: { action: ScanAction; photos: readonly string[] }) {
  const colors = useColors();
  const { t } = useTranslation('scanner');
  const [isOpen, setOpen] = useState(false);
  const texts = action === 'SKIN_ANALYSIS' ? 'skinAnalysis' : 'authenticity';
  const frame = (
    <View style={[styles.photo, { backgroundColor: colors.surface, borderColor: colors.border }]}>
      <Icon name="image-outline" size={48} color={colors.border} />
      {/* Whole: what matters may stand at its edge. */}
      <CachedImage
        source={{ uri: resolveSignedImageUrl(photos[0]) }}
        resizeMode="contain"
        style={StyleSheet.absoluteFill}
      />
    </View>
  );
  if (photos.length === 0) return frame;
  return (
    <>
      <Tap aria-label={t(`${texts}.viewPhoto`)} onPress={() => setOpen(true)}>
        {frame}
      </Tap>
      <PhotoViewer
        visible={isOpen}
        photos={photos.map((url) => ({ id: null, url }))}
        onClose={() => setOpen(false)}
      />
    </>
  );
}

const styles = StyleSheet.create({
  photo: {
    height: 280,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    borderWidth: 1,
    borderRadius: radius.lg,
  },
});
