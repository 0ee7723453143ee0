/**
 * The part of a whole picture that a text asks for by its left, top, right and bottom edges, in pixels: what the
 * platform cuts by itself, and what styles can't. Words such as "top" are for them.
 */
export async function cutPicture(url: string, crop: string | undefined, widest: number): Promise<string> {
  const [left, top, right, bottom] = (crop?.match(/\d+/g) ?? []).map(Number);
  const [width, height] = [right - left, bottom - top];
  if (!(width > 0 && height > 0)) return url;
  const picture = Object.assign(new Image(), { src: url });
  try {
    await picture.decode();
  } catch {
    return url;
  }
  const scale = Math.min(1, widest / width);
  const size = { width: Math.round(width * scale), height: Math.round(height * scale) };
  const canvas = Object.assign(document.createElement('canvas'), size);
  canvas.getContext('2d')!.drawImage(picture, left, top, width, height, 0, 0, size.width, size.height);
  return canvas.toDataURL('image/webp');
}
