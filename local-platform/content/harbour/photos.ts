/*
 * Draws small SVG pictures in code and lists them as project files, so that no image files are
 * needed. Each one is a sky, a strip of ground and a subject made mostly of stroked lines.
 */
import type { ProjectFile } from '../shapes.ts';

function photo(name: string, sky: string, subject: string): ProjectFile {
  // Starts at y 180 and fills the lower 60 of the 240 units. It is painted after the sky and
  // before the subject, so subjects that reach below 180 stand in front of it.
  const ground = '<path d="M0 180h320v60H0z" fill="#5d6b72"/>';
  // The name serves twice: 'crane' gives the id photo-crane and the file crane.svg, so it must be
  // unique in the list. The subject goes in as raw markup.
  return {
    id: `photo-${name}`,
    name: `${name}.svg`,
    type: 'image/svg+xml',
    body: `<svg xmlns="http://www.w3.org/2000/svg" width="320" height="240"><path d="M0 0h320v240H0z" fill="${sky}"/>${ground}${subject}</svg>`,
  };
}

const line = (path: string, colour: string, width: number) =>
  `<path d="${path}" fill="none" stroke="${colour}" stroke-width="${width}"/>`;

/** What people have taken pictures of. */
export const photos: ProjectFile[] = [
  photo(
    'plank',
    '#b9d3de',
    line('M40 215L280 190', '#9c6b3c', 14) + line('M60 60v130M250 60v130', '#c9a227', 6),
  ),
  photo('crane', '#d8e2e6', line('M110 180V40H280M110 40L60 70M250 40v70', '#e0a100', 8)),
  photo('stairs', '#c4ccd0', line('M60 200h40v-30h40v-30h40v-30h40v-30h40', '#39464d', 10)),
  photo(
    'boat',
    '#9cc4d4',
    '<path d="M70 165h180l-30 40H100z" fill="#a33a2c"/>' + line('M150 165V90', '#39464d', 6),
  ),
  photo(
    'lamp',
    '#2f3e4e',
    line('M160 200V70h50', '#8b979d', 8) + '<circle cx="214" cy="80" r="16" fill="#ffe08a"/>',
  ),
];
