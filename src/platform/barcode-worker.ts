// Runs in a browser's worker, beside the app: scripts/barcode-reader.mjs builds it.
import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader';

declare const WASM_FILE: string;

prepareZXingModule({
  overrides: { locateFile: () => new URL(WASM_FILE, location.href).href },
});

interface Task {
  id: number;
  picture: ImageData;
  /** Also looks for codes that are small, turned or faint. */
  thoroughly: boolean;
}

self.onmessage = async ({ data: { id, picture, thoroughly } }: MessageEvent<Task>) => {
  try {
    const codes = await readBarcodes(picture, {
      formats: ['EAN13', 'EAN8', 'UPCA', 'UPCE', 'QRCode'],
      tryHarder: thoroughly,
      maxNumberOfSymbols: 8,
    });
    self.postMessage({ id, texts: codes.map(({ text }) => text) });
  } catch {
    self.postMessage({ id });
  }
};
