/**
 * The drawing as wide as the address asks for, never wider than it is; with a height as much of it as fits there, and
 * with four numbers that part of it.
 */
export function scalePicture(svg: string, search: URLSearchParams): string {
  const [, ownWidth, ownHeight] = /width="(\d+)" height="(\d+)"/.exec(svg)!.map(Number);
  const crop = search.get('crop') ?? '';
  const part = crop.match(/\d+/g)?.map(Number) ?? [0, 0, ownWidth, ownHeight];
  const [left, top, right, bottom] = part;
  const size = [right - left, bottom - top];
  const width = Math.min(Number(search.get('w')) || size[0], size[0]);
  const ratio = Number(search.get('h')) / Number(search.get('w')) || size[1] / size[0];
  const place = `x${crop.includes('left') ? 'Min' : crop.includes('right') ? 'Max' : 'Mid'}Y${
    crop.includes('top') ? 'Min' : crop.includes('bottom') ? 'Max' : 'Mid'
  }`;
  return svg.replace(
    /width="\d+" height="\d+" viewBox="[^"]*"/,
    `width="${width}" height="${width * ratio}" viewBox="${left} ${top} ${size.join(' ')}" preserveAspectRatio="${place} slice"`,
  );
}
