import type { PickedAsset, PickOptions } from './image-types';
import { loadImage } from './load-image.web';

/** How long after its return a page may still be told of the chosen photos. */
const ANSWER_MS = 3000;

/**
 * Calls back once the person is on the page again and nothing was chosen: browsers before the spring of 2023
 * don't tell of a chooser that was closed. Returns how to stop waiting.
 */
function onReturn(tell: () => void): () => void {
  // Came to Chrome with that event, and later to Safari.
  if (CSS.supports('transition-timing-function', 'linear(0, 1)')) return () => undefined;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const leave = () => clearTimeout(timer);
  const arrive = () => {
    leave();
    timer = setTimeout(tell, ANSWER_MS);
  };
  const events = [
    ['blur', leave],
    ['focus', arrive],
    // Not every phone says that the page is in front again.
    ['pointerdown', arrive],
  ] as const;
  for (const [name, listener] of events) window.addEventListener(name, listener);
  return () => {
    leave();
    for (const [name, listener] of events) window.removeEventListener(name, listener);
  };
}

function chooseFiles(adjust: (input: HTMLInputElement) => void): Promise<File[]> {
  const input = document.createElement('input');
  input.type = 'file';
  input.accept = 'image/*';
  input.hidden = true;
  adjust(input);
  // Some browsers report no choice for an input outside the document.
  document.body.append(input);
  let stop = () => {};
  return new Promise<File[]>((resolve) => {
    const answer = () => resolve(Array.from(input.files ?? []));
    input.addEventListener('change', answer);
    input.addEventListener('cancel', answer);
    stop = onReturn(answer);
    input.click();
  }).finally(() => {
    stop();
    input.remove();
  });
}

function readBase64(file: File): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result).replace(/^[^,]*,/, ''));
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(file);
  });
}

async function describe(file: File, withBase64: boolean): Promise<PickedAsset> {
  const uri = URL.createObjectURL(file);
  // A file that the browser can't read has no size; preparing it fails later, and says why.
  const size = await loadImage(uri).catch(() => undefined);
  return {
    uri,
    width: size?.naturalWidth ?? 0,
    height: size?.naturalHeight ?? 0,
    mimeType: file.type || undefined,
    base64: withBase64 ? await readBase64(file) : undefined,
  };
}

export async function pickFromLibrary(options: PickOptions): Promise<PickedAsset[] | 'denied'> {
  const files = await chooseFiles((input) => {
    input.multiple = options.limit > 1;
  });
  return Promise.all(files.slice(0, options.limit).map((file) => describe(file, options.base64)));
}

/** The camera on a phone; a computer's browser asks for a file instead. */
export async function takePhoto(options: PickOptions): Promise<PickedAsset[] | 'denied'> {
  const files = await chooseFiles((input) => input.setAttribute('capture', 'environment'));
  return Promise.all(files.map((file) => describe(file, options.base64)));
}

/** A browser that ended the page has forgotten its photo. */
export const takeLostPhotos = async (): Promise<PickedAsset[]> => [];
