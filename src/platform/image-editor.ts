import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';
import type { EditedImage, ImageEdit } from './image-types';

// The package's browser types, which the project reads, take the module for its own class.
const manipulator = ImageManipulator as unknown as InstanceType<typeof ImageManipulator>;

/** Edits a picture once, to be encoded as often as its size wants it. */
export async function editImage(uri: string, { crop, resize }: ImageEdit): Promise<EditedImage> {
  const context = manipulator.manipulate(uri);
  try {
    if (crop) context.crop(crop);
    if (resize) context.resize(resize);
    const image = await context.renderAsync();
    return {
      encode: (quality) =>
        image.saveAsync({ format: SaveFormat.JPEG, compress: quality, base64: true }),
      release: () => image.release(),
    };
  } finally {
    // A picture of the camera takes some 50 MB: it must not wait for the garbage collector.
    context.release();
  }
}
