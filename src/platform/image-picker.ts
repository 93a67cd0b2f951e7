import * as ImagePicker from 'expo-image-picker';
import type { PickedAsset, PickOptions } from './image-types';
import { requestPermission } from './permission';

/** The chosen pictures, none when the person gave up; "denied" without access to them. */
export async function pickFromLibrary(options: PickOptions): Promise<PickedAsset[] | 'denied'> {
  const isAllowed = await requestPermission(
    ImagePicker.getMediaLibraryPermissionsAsync,
    ImagePicker.requestMediaLibraryPermissionsAsync,
  );
  if (!isAllowed) return 'denied';
  const { assets } = await ImagePicker.launchImageLibraryAsync({
    mediaTypes: ['images'],
    quality: options.quality,
    base64: options.base64,
    allowsMultipleSelection: options.limit > 1,
    selectionLimit: options.limit,
    orderedSelection: true,
  });
  return assets ?? [];
}

export async function takePhoto(options: PickOptions): Promise<PickedAsset[] | 'denied'> {
  const isAllowed = await requestPermission(
    ImagePicker.getCameraPermissionsAsync,
    ImagePicker.requestCameraPermissionsAsync,
  );
  if (!isAllowed) return 'denied';
  const { quality, base64 } = options;
  const { assets } = await ImagePicker.launchCameraAsync({ quality, base64 });
  return assets ?? [];
}

/** The photo that was being taken when Android ended the app, which it does where memory is short; once. */
export async function takeLostPhotos(): Promise<PickedAsset[]> {
  const result = await ImagePicker.getPendingResultAsync();
  return result && 'assets' in result ? (result.assets ?? []) : [];
}
