/*
 * Shows the camera until a code is read, or explains why there is no picture and offers a way on.
 * Two things decide between the views: the access to the camera, and whether the camera failed
 * after it was allowed. The first text read goes to onScanned, and later ones are dropped for as
 * long as the view stays mounted.
 */
import { useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { BarcodeCamera, useCameraAccess } from '#/platform/barcodes';
import { Button } from '#/ui/Button';
import { CancelButton } from '#/ui/FormButtons';
import { Icon } from '#/ui/Icon';
import { onDark } from '#/ui/palette';
import { RoundButton } from '#/ui/RoundButton';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';

interface Props {
  /** Called once, with the first code that is read. */
  onScanned: (text: string) => void;
  onClose: () => void;
}

/** Reads a code with the camera; asks for the camera first where that is needed. */
export function BarcodeScannerView({ onScanned, onClose }: Props) {
  const colors = useColors();
  const { t } = useTranslation(['scanner', 'common']);
  const { granted, ask } = useCameraAccess();
  // It may be in use elsewhere, although it is allowed.
  const [isBlind, setBlind] = useState(false);
  // A ref changes at once, while state would change with the next render: a second read that comes
  // in between would still see the old value and be reported too.
  const isDone = useRef(false);
  // The mark is set before the call, so that nothing onScanned sets off can lead to a second one.
  // It isn't reset, so another code needs a newly mounted view.
  const readOnce = (text: string) => {
    if (isDone.current) return;
    isDone.current = true;
    onScanned(text);
  };
  if (granted && !isBlind) {
    return (
      <View style={[styles.box, { backgroundColor: colors.viewerBackground }]}>
        <BarcodeCamera
          onRead={readOnce}
          onFail={() => setBlind(true)}
          style={StyleSheet.absoluteFill}
        />
        <View style={[styles.frame, { borderColor: colors.primary }]} />
        <View style={[styles.hint, { backgroundColor: colors.overlay }]}>
          <Txt size="sm" center style={styles.onDark}>
            {t('authenticity.barcodeScanner.hint')}
          </Txt>
        </View>
        <RoundButton
          icon="close"
          label={t('common:cancel')}
          onPress={onClose}
          style={styles.close}
        />
      </View>
    );
  }
  // While granted is neither true nor false the box stays empty, so the request for access doesn't
  // flash up before the answer is known. The button has two meanings: after a failure it clears
  // isBlind, which mounts the camera for another try, and without access it asks for it.
  return (
    <View style={[styles.box, { backgroundColor: colors.surface }]}>
      {(granted === false || isBlind) && (
        <>
          <Icon name="camera-outline" size={48} color={colors.textSecondary} />
          <Txt center>{t('authenticity.barcodeScanner.permissionRequired')}</Txt>
          <Button
            title={t('authenticity.barcodeScanner.grantPermission')}
            onPress={isBlind ? () => setBlind(false) : ask}
          />
          <CancelButton onPress={onClose} style={styles.cancel} />
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  box: {
    minHeight: 380,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
    padding: spacing.md,
    overflow: 'hidden',
  },
  frame: { width: '70%', aspectRatio: 1.6, borderWidth: 2, borderRadius: radius.md },
  hint: { paddingHorizontal: spacing.sm, paddingVertical: spacing.xs, borderRadius: radius.md },
  onDark: { color: onDark },
  close: { top: spacing.sm, right: spacing.sm },
  cancel: { alignSelf: 'center' },
});
