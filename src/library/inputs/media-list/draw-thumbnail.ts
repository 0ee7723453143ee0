const width = 160;

let last: Promise<unknown> = Promise.resolve();

/** Makes a small picture of a photo; nothing of other files. One at a time: a decoded photo takes some 50 MB. */
export function drawThumbnail(file: File): Promise<string | undefined> {
  const drawing = last.then(() => draw(file)).catch(() => undefined);
  last = drawing;
  return drawing;
}

async function draw(file: File): Promise<string | undefined> {
  if (!file.type.startsWith('image/')) return undefined;
  const picture = await createImageBitmap(file, { resizeWidth: width, resizeQuality: 'medium' });
  const canvas = document.createElement('canvas');
  canvas.width = picture.width;
  canvas.height = picture.height;
  canvas.getContext('2d')?.drawImage(picture, 0, 0);
  picture.close();
  return canvas.toDataURL('image/webp', 0.8);
}
