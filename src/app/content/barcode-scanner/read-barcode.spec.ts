import { loadReader, readBarcode } from './read-barcode';

/** The widths of bars and gaps in turn, in the code of a parcel; under it people read "(20)01". */
const parcel = '2112324111312212312221221321312331112';

function draw(widths: string): ImageData {
  const context = new OffscreenCanvas(400, 100).getContext('2d')!;
  context.fillStyle = 'white';
  context.fillRect(0, 0, 400, 100);
  context.fillStyle = 'black';
  let x = 50;
  for (const [index, width] of [...widths].entries()) {
    if (index % 2 === 0) context.fillRect(x, 0, 4 * Number(width), 100);
    x += 4 * Number(width);
  }
  return context.getImageData(0, 0, 400, 100);
}

it('reads the code of a parcel as a hand scanner does', async () => {
  await loadReader();
  expect(await readBarcode(draw(parcel))).toBe('2001');
});
