import { handbook } from './handbook.ts';
import { writePdf } from './pdf.ts';
import type { Asset } from './shapes.ts';

const drawing = (width: number, height: number, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${content}</svg>`;

const bridge = `<path d="M0 70h240" stroke="#00a5b2" stroke-width="6"/>
  <path d="M60 90V20M180 90V20M0 66Q30 60 60 20Q120 90 180 20Q210 60 240 66" fill="none" stroke="#8fd6dc" stroke-width="4"/>`;

const helmet = `<path d="M40 110a80 80 0 0 1 160 0z" fill="#ff6600"/><path d="M25 110h190v14H25z" fill="#c94f00"/>`;

export const assets: Asset[] = [
  {
    id: '1',
    title: 'Harbour Works',
    type: 'image/svg+xml',
    width: 240,
    height: 100,
    body: drawing(240, 100, bridge),
  },
  {
    id: '2',
    title: 'Helmet',
    type: 'image/svg+xml',
    width: 240,
    height: 150,
    body: drawing(240, 150, helmet),
  },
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
