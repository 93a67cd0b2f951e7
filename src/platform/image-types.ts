interface Size {
  width: number;
  height: number;
}

export interface PickedAsset extends Size {
  uri: string;
  mimeType?: string;
  base64?: string | null;
}

export interface PickOptions {
  /** The most pictures to take from the library. */
  limit: number;
  /** From 0 to 1; below 1 a phone's picker itself makes the pictures smaller. */
  quality: number;
  base64: boolean;
}

/** What is done to a picture: first the cut, then the new size. */
export interface ImageEdit {
  crop?: Size & { originX: number; originY: number };
  resize?: Size;
}

export interface EncodedImage extends Size {
  uri: string;
  base64?: string;
}

export interface EditedImage {
  /** The picture as a JPEG of the given quality, from 0 to 1. */
  encode(quality: number): Promise<EncodedImage>;
  release(): void;
}
