import * as ImagePicker from 'expo-image-picker';
import type { PickedAsset, PickOptions } from './image-types';

/** The chosen pictures, none when the person gave up; "denied" without access to them. */
export async function pickFromLibrary(options: PickOptions): Promise<PickedAsset[] | 'denied'> {
  const { granted } = await ImagePicker.requestMediaLibraryPermissionsAsync();
  if (!granted) return 'denied';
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
  const { granted } = await ImagePicker.requestCameraPermissionsAsync();
  if (!granted) return 'denied';
  const { quality, base64 } = options;
  const { assets } = await ImagePicker.launchCameraAsync({ quality, base64 });
  return assets ?? [];
}
