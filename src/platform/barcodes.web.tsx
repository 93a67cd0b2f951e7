/*
 * Reads barcodes in the browser by handing pixels to one shared worker. Pictures from a file and
 * frames of the camera take the same path: they are drawn on a canvas, and the pixels are posted
 * with an id that the answer carries back. `BarcodeCamera` repeats this for as long as it is
 * mounted, one frame after the other, while `useCameraAccess` finds out whether the camera may be
 * used at all.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { BarcodeCameraProps, CameraAccess } from './barcode-types';
import { loadImage } from './load-image.web';

let worker: Worker | undefined;
let lastId = 0;

/** Has the worker read a picture; it is loaded for the first one. */
function readPicture(picture: ImageData, thoroughly: boolean): Promise<string[]> {
  worker ??= new Worker('/zxing/reader.js');
  // Kept apart from `worker`, which may be cleared or replaced before this call has taken its
  // listeners off.
  const reader = worker;
  const id = ++lastId;
  return new Promise((resolve, reject) => {
    const settle = () => {
      reader.removeEventListener('message', onMessage);
      reader.removeEventListener('error', onError);
    };
    const onMessage = ({ data }: MessageEvent<{ id: number; texts?: string[] }>) => {
      // All calls listen to the same worker, so each one has to skip the answers meant for others.
      if (data.id !== id) return;
      settle();
      if (data.texts) resolve(data.texts);
      else reject(new Error('The picture could not be read'));
    };
    // An error event carries no id: every call that is still waiting on this worker rejects.
    const onError = () => {
      settle();
      // The next picture tries to load it anew.
      worker = undefined;
      reject(new Error('The barcode reader could not be loaded'));
    };
    reader.addEventListener('message', onMessage);
    reader.addEventListener('error', onError);
    // The pixels are transferred, not copied, so `picture` can't be read here any more after this.
    reader.postMessage({ id, picture, thoroughly }, [picture.data.buffer]);
  });
}

function pixelsOf(source: CanvasImageSource, width: number, height: number): ImageData {
  const canvas = document.createElement('canvas');
  canvas.width = width;
  canvas.height = height;
  const context = canvas.getContext('2d', { willReadFrequently: true });
  if (!context) throw new Error('This browser cannot draw pictures');
  context.drawImage(source, 0, 0, width, height);
  return context.getImageData(0, 0, width, height);
}

/** The texts of the product barcodes and QR codes in a picture. */
export async function readBarcodes(uri: string): Promise<string[]> {
  const image = await loadImage(uri);
  return readPicture(pixelsOf(image, image.naturalWidth, image.naturalHeight), true);
}

const openCamera = () =>
  navigator.mediaDevices.getUserMedia({
    video: { facingMode: 'environment', width: { ideal: 1280 }, height: { ideal: 720 } },
  });

const close = (stream: MediaStream) => {
  for (const track of stream.getTracks()) track.stop();
};

/** Not every browser tells: those are asked with the button. */
async function wasGranted(): Promise<boolean> {
  // A browser that doesn't know the name "camera" rejects the query, which counts as not granted.
  try {
    const { state } = await navigator.permissions.query({ name: 'camera' as PermissionName });
    return state === 'granted';
  } catch {
    return false;
  }
}

export function useCameraAccess(): CameraAccess {
  const [granted, setGranted] = useState<boolean>();
  useEffect(() => {
    void wasGranted().then(setGranted);
  }, []);
  const ask = async () => {
    try {
      // Opening the camera is what makes the browser ask; the stream itself isn't needed, and left
      // open it would keep the camera on.
      close(await openCamera());
      setGranted(true);
    } catch {
      setGranted(false);
    }
  };
  return { granted, ask };
}

const PAUSE_MS = 150;

/** Shows what the camera on the back sees, and reads the codes in it. */
export function BarcodeCamera({ onRead, onFail, style }: BarcodeCameraProps) {
  const video = useRef<HTMLVideoElement>(null);
  // The effect below runs once per mount, yet these call the handlers of the latest render.
  const read = useEffectEvent(onRead);
  const fail = useEffectEvent(onFail);
  useEffect(() => {
    const view = video.current;
    if (!view) return;
    let isOpen = true;
    let stream: MediaStream | undefined;
    let timer: ReturnType<typeof setTimeout>;

    const look = async () => {
      const { videoWidth, videoHeight } = view;
      // The width is 0 until the video knows its size, and a canvas without width has no pixels to
      // get. A frame that can't be read counts as one without codes, so the loop goes on.
      const texts = videoWidth
        ? await readPicture(pixelsOf(view, videoWidth, videoHeight), false).catch(() => [])
        : [];
      if (!isOpen) return;
      for (const text of texts) read(text);
      // Set only once the frame is done, so a slow reader never has two frames of this camera
      // waiting.
      timer = setTimeout(look, PAUSE_MS);
    };
    const start = async () => {
      stream = await openCamera();
      // The view may have closed while the browser was still asking; the cleanup had no stream to
      // stop then, so it is stopped here.
      if (!isOpen) return close(stream);
      view.srcObject = stream;
      await view.play();
      await look();
    };
    start().catch(() => {
      // Closing the view can itself interrupt `play`, which is no failure to report.
      if (isOpen) fail();
    });
    return () => {
      isOpen = false;
      clearTimeout(timer);
      if (stream) close(stream);
    };
  }, []);
  return (
    <View style={style}>
      <video ref={video} muted playsInline style={StyleSheet.flatten(styles.video) as object} />
    </View>
  );
}

const styles = StyleSheet.create({
  video: { width: '100%', height: '100%', objectFit: 'cover' },
});
