/*
 * Draws a text as a QR code into a single frame of raw video and leaves it in the temporary
 * folder, where a browser can read it as its camera.
 */
import { writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { create } from 'qrcode';

const [width, height] = [640, 480];
const [black, white, grey] = [16, 235, 128];

/** Gives the file of a film for Chromium's fake camera that shows a code with this text. */
export function filmBarcode(text: string): string {
  const { modules } = create(text, { errorCorrectionLevel: 'M' });
  // Whole pixels for each module: 21 modules get 17 each, 357 in all, which leaves 141 to the left
  // and 61 above.
  const scale = Math.floor(360 / modules.size);
  const [left, top] = [width, height].map((length) => Math.floor((length - modules.size * scale) / 2));
  const brightness = Buffer.alloc(width * height, white);
  for (let row = 0; row < modules.size * scale; row++) {
    for (let column = 0; column < modules.size * scale; column++) {
      const isDark = modules.get(Math.floor(row / scale), Math.floor(column / scale));
      if (isDark) brightness[(top + row) * width + left + column] = black;
    }
  }
  // Two colour planes of a quarter of the pixels each, 153,600 bytes together; 128 throughout
  // means no colour.
  const colours = Buffer.alloc((width * height) / 2, grey);
  const frame = Buffer.concat([Buffer.from('FRAME\n'), brightness, colours]);
  const file = join(tmpdir(), `veldra-barcode-${process.pid}.y4m`);
  const head = Buffer.from(`YUV4MPEG2 W${width} H${height} F5:1 Ip C420jpeg\n`);
  writeFileSync(file, Buffer.concat([head, frame]));
  return file;
}
