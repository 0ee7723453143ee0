import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader';

/** Settles when the reader is there. */
export async function loadReader(): Promise<void> {
  const locateFile = (file: string) => new URL(`assets/barcode/${file}`, document.baseURI).href;
  await prepareZXingModule({ overrides: { locateFile }, fireImmediately: true });
}

/** The text of the first barcode in a picture. */
export async function readBarcode(picture: ImageData): Promise<string | undefined> {
  const [first] = await readBarcodes(picture);
  return first?.text;
}
