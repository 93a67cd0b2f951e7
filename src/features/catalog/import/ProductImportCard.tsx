import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { formatNumericDate } from '#/ui/dates';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Icon } from '#/ui/Icon';
import type { PickedImage } from '#/ui/media/use-image-picker';
import { RemovablePhoto } from '#/ui/RemovablePhoto';
import { ScannerProgressBar } from '#/ui/ScannerProgressBar';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';
import type { ProductImportProposal } from './proposal';
import { useProductImport } from './use-import';

/** Has a product's listing written from one photo. */
export function ProductImportCard({
  pageId,
  disabled = false,
  onProposal,
}: {
  pageId: string;
  disabled?: boolean;
  onProposal: (proposal: ProductImportProposal, photo: PickedImage) => void;
}) {
  const colors = useColors();
  const { t, i18n } = useTranslation(['beauty', 'common']);
  const work = useProductImport(pageId, onProposal);
  const { wallet, photo, isBusy, pickerError } = work;
  const hasNone = wallet !== null && wallet.balance <= 0;
  const isBlocked = disabled || hasNone || work.isOffline;
  const date = wallet && formatNumericDate(wallet.period_renews_at, i18n.language);
  return (
    <View
      style={[
        styles.card,
        isBlocked
          ? { borderColor: colors.border, borderStyle: 'dashed' }
          : { borderColor: colors.primaryTintBorder, backgroundColor: colors.primaryTint },
      ]}
    >
      <View style={styles.header}>
        <Icon
          name="sparkles"
          size={iconSize.lg}
          color={isBlocked ? colors.textSecondary : colors.primary}
        />
        <View style={styles.fill}>
          <Txt heading={2} weight="semibold">
            {t('addProduct.aiImportTitle')}
          </Txt>
          <Txt size="sm" color="textSecondary">
            {t('addProduct.aiImport.subtitle')}
          </Txt>
          {wallet && (
            <Txt size="sm" weight="medium">
              {t('addProduct.aiImport.balance', { count: wallet.balance })}
              {!hasNone && ` · ${t('addProduct.aiImport.renews', { date })}`}
            </Txt>
          )}
        </View>
      </View>
      {(work.isOffline || hasNone) && (
        <Txt size="sm" color="warning">
          {work.isOffline
            ? t('addProduct.aiImport.offline')
            : t('addProduct.aiImport.noCreditDate', { date })}
        </Txt>
      )}
      {photo && (
        <View style={styles.header}>
          <RemovablePhoto
            uri={photo.uri}
            size={84}
            label={t('addProduct.aiImport.previewLabel')}
            removeLabel={t('addProduct.aiImport.removePhoto')}
            disabled={isBusy}
            onRemove={work.removePhoto}
          />
          <Txt size="sm" color="textSecondary" style={styles.fill}>
            {t('addProduct.aiImport.previewHint')}
          </Txt>
        </View>
      )}
      <View style={styles.buttons}>
        <Button
          compact
          kind="secondary"
          icon="camera-outline"
          title={t('addProduct.aiImport.takePhoto')}
          disabled={isBusy || work.isPicking}
          onPress={work.takePhoto}
          style={styles.half}
        />
        <Button
          compact
          kind="secondary"
          icon="image-outline"
          title={t(photo ? 'addProduct.aiImport.changePhoto' : 'addProduct.aiImport.pickPhoto')}
          disabled={isBusy || work.isPicking}
          onPress={work.pickPhoto}
          style={styles.half}
        />
      </View>
      {photo && (
        <Button
          title={t('addProduct.aiImport.fillButton')}
          busy={isBusy}
          disabled={isBlocked || work.isPicking}
          onPress={work.fill}
        />
      )}
      {isBusy && (
        <ScannerProgressBar
          steps={[
            t('addProduct.aiImport.progress.preparing'),
            t('addProduct.aiImport.progress.reading'),
            t('addProduct.aiImport.progress.writing'),
          ]}
          minStepIndex={work.state === 'ANALYZING' ? 1 : 0}
          stepIntervalMs={5000}
          longWaitMessage={t('addProduct.aiImport.progress.longWait')}
        />
      )}
      <ErrorTooltip
        message={
          work.failure ?? (pickerError && t(`common:imagePicker.${pickerError}`, { count: 1 }))
        }
      />
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: 12, padding: spacing.md, borderWidth: 1, borderRadius: radius.lg },
  header: { flexDirection: 'row', gap: 12 },
  fill: { flex: 1, gap: spacing.xs },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  half: { flexGrow: 1 },
});
