interface ImageAsset {
  uri: string;
  mimeType?: string;
}

export const ALLOWED_IMAGE_EXTENSIONS = ['jpg', 'jpeg', 'png'];
const ALLOWED_CONTENT_TYPES = ['image/jpeg', 'image/png'];

/** Whether a picked picture may be used. Its name counts only when the picker names no type. */
export function isAllowedImageAsset({ uri, mimeType }: ImageAsset): boolean {
  if (mimeType) return ALLOWED_CONTENT_TYPES.includes(mimeType.toLowerCase());
  const extension = uri.match(/\.([a-z0-9]+)(?:\?.*)?$/i)?.[1];
  return extension !== undefined && ALLOWED_IMAGE_EXTENSIONS.includes(extension.toLowerCase());
}

export function partitionAllowedImages<T extends ImageAsset>(assets: readonly T[]) {
  return {
    allowed: assets.filter((asset) => isAllowedImageAsset(asset)),
    rejected: assets.filter((asset) => !isAllowedImageAsset(asset)),
  };
}
