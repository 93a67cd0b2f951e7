import { type BarcodeType, CameraView, scanFromURLAsync, useCameraPermissions } from 'expo-camera';
import { useEffect } from 'react';
import type { BarcodeCameraProps, CameraAccess } from './barcode-types';
import { onForegroundChange } from './foreground';
import { requestPermission } from './permission';

const TYPES: BarcodeType[] = ['ean13', 'ean8', 'upc_a', 'upc_e', 'qr'];

/** The texts of the product barcodes and QR codes in a picture. */
export async function readBarcodes(uri: string): Promise<string[]> {
  return (await scanFromURLAsync(uri, TYPES)).map(({ data }) => data);
}

export function useCameraAccess(): CameraAccess {
  const [permission, request, read] = useCameraPermissions();
  // It may have been given in the settings.
  useEffect(() => onForegroundChange((inFront) => void (inFront && read())), [read]);
  return { granted: permission?.granted, ask: () => void requestPermission(read, request) };
}

/** Shows what the camera on the back sees, and reads the codes in it. */
export function BarcodeCamera({ onRead, onFail, style }: BarcodeCameraProps) {
  return (
    <CameraView
      facing="back"
      barcodeScannerSettings={{ barcodeTypes: TYPES }}
      onBarcodeScanned={({ data }) => onRead(data)}
      onMountError={onFail}
      style={style}
    />
  );
}
