/*
 * Gathers the files of the demo: the pictures, then two PDFs written as the module loads. The
 * range test fetches the handbook by its id, 4.
 */
import { handbook } from './handbook.ts';
import { writePdf } from './pdf.ts';
import { pictures } from './pictures.ts';
import type { Asset } from './shapes.ts';

export const assets: Asset[] = [
  ...pictures,
  {
    id: '3',
    title: 'Safety rules.pdf',
    type: 'application/pdf',
    body: writePdf([['Safety rules', 'Wear a helmet on every site.', 'Report what goes wrong.']]),
  },
  {
    id: '4',
    title: 'Site handbook.pdf',
    type: 'application/pdf',
    body: handbook,
  },
];
