import { QueryParams } from '../api/query-params';
import type { Image } from '../models/image';

/** Widths are asked for in steps, so that the platform can keep what it has scaled. */
const widthStep = 256;

export function buildImageUrl({ url, crop }: Image, { width }: { width?: number } = {}): string | undefined {
  if (!url) return undefined;
  // Data and blob addresses hold the image itself, and a relative one names a file of the build.
  if (/^(data|blob):/i.test(url) || !URL.canParse(url)) return url;
  const address = new URL(url);
  if (crop) {
    const { x, y, width: cropWidth, height } = crop;
    address.searchParams.set(QueryParams.ImageCrop, `(${x}, ${y}, ${x + cropWidth}, ${y + height})`);
  }
  if (width) {
    address.searchParams.set(QueryParams.ImageWidth, String(widthStep * Math.ceil(width / widthStep)));
  }
  return address.href;
}
