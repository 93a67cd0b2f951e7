/*
 * Lists the codes found so far and opens the camera to read those still lacking. The codes, the
 * error and the ways to change them come from the useProductCodes hook of the capture screen; only
 * whether the scanner is open is kept here. A scanned text goes to take, and the rows follow from
 * what the hook then holds.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Icon } from '#/ui/Icon';
import { Layer } from '#/ui/Layer';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, spacing } from '#/ui/tokens';
import { BarcodeScannerView } from './BarcodeScannerView';
import type { useProductCodes } from './use-product-codes';

/**
 * Sets the order of the rows and decides when the scan button is needed. With a GTIN but no QR_URL
 * there is one row and the button; with both there are two rows and no button.
 */
const KINDS = ['GTIN', 'QR_URL'] as const;

/** The codes that are sent with the photos, and the camera to read them with. */
export function ProductCodes({
  codes,
  error,
  take,
  clear,
  disabled,
}: ReturnType<typeof useProductCodes> & { disabled: boolean }) {
  const { t } = useTranslation('scanner');
  const [isScanning, setScanning] = useState(false);
  const close = () => setScanning(false);
  const title = t('authenticity.barcodeScanner.scanButton');
  return (
    <View style={styles.section}>
      <Txt weight="semibold">{title}</Txt>
      {KINDS.map((kind) => {
        // Without a code of this kind the expression below is undefined, which React draws as
        // nothing.
        const code = codes[kind]?.value;
        return code && <CodeRow key={kind} code={code} onClear={() => clear(kind)} />;
      })}
      {KINDS.some((kind) => !codes[kind]) && (
        <Button
          kind="secondary"
          icon="barcode-outline"
          title={title}
          disabled={disabled}
          onPress={() => setScanning(true)}
        />
      )}
      <ErrorTooltip message={error} />
      <Layer visible={isScanning} onClose={close} label={title} placement="center">
        <BarcodeScannerView
          onScanned={(text) => {
            // The view reports one read only, so it has no further use and is closed first. The
            // text comes without its kind; sorting it is left to take, whose error is shown behind
            // the layer, under the button.
            close();
            take(text);
          }}
          onClose={close}
        />
      </Layer>
    </View>
  );
}

/**
 * Its button doesn't open the camera: it asks for the code to be cleared, and scanning anew is a
 * separate press on the scan button.
 */
function CodeRow({ code, onClear }: { code: string; onClear: () => void }) {
  const colors = useColors();
  const { t } = useTranslation('scanner');
  return (
    <View style={styles.code}>
      <Icon name="checkmark-circle" size={iconSize.md} color={colors.success} />
      <Txt size="sm" numberOfLines={1} style={styles.fill}>
        {t('authenticity.barcodeScanner.scannedLabel', { code })}
      </Txt>
      <Button
        compact
        kind="ghost"
        title={t('authenticity.barcodeScanner.rescanButton')}
        onPress={onClear}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: spacing.sm },
  code: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  fill: { flex: 1 },
});
