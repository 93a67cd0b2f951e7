import { keepPreviousData, useQuery } from '@tanstack/react-query';
import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { PixelRatio, StyleSheet } from 'react-native';
import { CachedImage } from '#/ui/CachedImage';
import { formatNumericDate } from '#/ui/dates';
import { IconButton } from '#/ui/IconButton';
import { ListRow } from '#/ui/ListRow';
import { resizedWidth, resolveSignedImageUrl } from '#/ui/media/stored-media';
import { useColors } from '#/ui/theme';
import { iconSize, radius } from '#/ui/tokens';
import { type PastScan, scanPhotosQuery } from './scan-history';

const RESULT_ROUTE = {
  PRODUCT_AUTHENTICITY: '/(app)/(scanner)/product-authenticity/[id]',
  SKIN_ANALYSIS: '/(app)/(scanner)/skin-analysis/[id]',
} as const;

const PICTURE_SIZE = 64;

export const scanKey = ({ action, id }: PastScan) => `${action}-${id}`;

/** The addresses of the scans' pictures, read together; one that has none shows a blank. */
export function useScanPictures(scans: readonly PastScan[]): Record<string, string | null> {
  const paths = scans.map(({ storage_path }) => storage_path);
  const width = resizedWidth(PixelRatio.getPixelSizeForLayoutSize(PICTURE_SIZE));
  const { data = {} } = useQuery({
    ...scanPhotosQuery(paths, width),
    enabled: paths.length > 0,
    // The others stay when a row goes.
    placeholderData: keepPreviousData,
  });
  return data;
}

/** A past scan, which opens its result. */
export function ScanRow({
  scan,
  picture,
  compact,
  onDelete,
}: {
  scan: PastScan;
  picture?: string | null;
  /** For a few rows among other things. */
  compact?: boolean;
  onDelete: () => void;
}) {
  const colors = useColors();
  const { t, i18n } = useTranslation(['scanner', 'common']);
  const zone = t(scan.zone === 'FACE' ? 'history.zoneFace' : 'history.zoneBody');
  const title =
    scan.action === 'SKIN_ANALYSIS'
      ? t('history.itemSkin', { zone })
      : t('history.itemAuthenticity');
  const date = formatNumericDate(scan.created_at, i18n.language);
  const size = compact ? 48 : PICTURE_SIZE;
  return (
    <ListRow
      title={title}
      titleLines={compact ? 1 : 2}
      subtitle={date}
      accessibilityLabel={title}
      accessibilityHint={date}
      onPress={() => router.push({ pathname: RESULT_ROUTE[scan.action], params: { id: scan.id } })}
      leading={
        <CachedImage
          source={{ uri: resolveSignedImageUrl(picture) }}
          style={[styles.picture, { width: size, height: size, backgroundColor: colors.border }]}
        />
      }
      action={
        <IconButton
          icon="trash-outline"
          size={iconSize.md}
          color="danger"
          label={t('common:delete')}
          onPress={onDelete}
        />
      }
    />
  );
}

const styles = StyleSheet.create({
  picture: { borderRadius: radius.md },
});
