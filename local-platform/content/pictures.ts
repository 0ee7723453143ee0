/*
 * Draws the platform's pictures as SVG text and lists them as assets. Two are plain drawings; the
 * other four put a structure into a shared scene of sky, sun and water.
 */
import type { Asset } from './shapes.ts';

const drawing = (width: number, height: number, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${content}</svg>`;

const bridge = `<path d="M0 70h240" stroke="#00a5b2" stroke-width="6"/>
  <path d="M60 90V20M180 90V20M0 66Q30 60 60 20Q120 90 180 20Q210 60 240 66" fill="none" stroke="#8fd6dc" stroke-width="4"/>`;

const helmet = `<path d="M40 110a80 80 0 0 1 160 0z" fill="#ff6600"/><path d="M25 110h190v14H25z" fill="#c94f00"/>`;

/** A place at the water, under the sky of its time of day. */
const scene = (sky: string, width: number, height: number, content: string) => {
  // The waterline lies at 72 percent of the height: 360 in the picture of 1600 by 500.
  const water = height * 0.72;
  // The content is moved so that its origin is the middle of the waterline, here 800 and 360.
  // Negative y is above the water, positive y below it. The water is as tall as the whole picture,
  // and what hangs over the lower edge is cut off.
  return drawing(
    width,
    height,
    `<path fill="${sky}" d="M0 0h${width}v${height}H0z"/><circle cx="${width * 0.8}" cy="${height * 0.28}" r="${height * 0.1}" fill="#fff4d6"/>` +
      `<path fill="#234c5d" d="M0 ${water}h${width}v${height}H0z"/><g transform="translate(${width / 2} ${water})">${content}</g>`,
  );
};

/**
 * Runs from -900 to 900, past both edges of a scene 1600 wide, so the bridge has no visible ends.
 */
const suspension = `<path d="M-900-30H900" stroke="#f2f5f6" stroke-width="14"/>
  <path d="M-260 30V-230M260 30V-230M-900-60Q-420-70-260-225Q0 60 260-225Q420-70 900-60" fill="none" stroke="#ff6600" stroke-width="12"/>`;
const deck = `<path d="M-400-40H180" stroke="#f2f5f6" stroke-width="26"/><path d="M-300 60V-40M-80 60V-40M140 60V-40" stroke="#9bb4bf" stroke-width="20"/>`;
const pier = `<path d="M-260-24H260" stroke="#b98b5e" stroke-width="18"/><path d="M-220 50V-24M0 50V-24M220 50V-24" stroke="#8a6542" stroke-width="14"/><path d="M-120-34v-90h200v90z" fill="#af1211"/>`;
const tower = `<path d="M-50 20v-260h100V20zM-80-240H80" fill="#849aa4" stroke="#f2f5f6" stroke-width="10"/><path d="M-160-250H240M-20-250v-60L240-250" fill="none" stroke="#ff6600" stroke-width="8"/>`;

/**
 * Width and height are given here and again to the drawing inside, so both must agree.
 */
const picture = (id: string, title: string, width: number, height: number, body: string): Asset => ({
  ...{ id, title, type: 'image/svg+xml', width, height, body },
});

/**
 * The ids 6, 7 and 8 are the photo numbers that sites.ts gives to its three sites.
 */
export const pictures: Asset[] = [
  picture('1', 'Harbour Works', 240, 100, drawing(240, 100, bridge)),
  picture('2', 'Helmet', 240, 150, drawing(240, 150, helmet)),
  picture('5', 'The new bridge in the evening', 1600, 500, scene('#e89a6b', 1600, 500, suspension)),
  picture('6', 'Bridge deck', 800, 600, scene('#8fd6dc', 800, 600, deck)),
  picture('7', 'Ferry pier', 800, 600, scene('#c8dfe8', 800, 600, pier)),
  picture('8', 'West tower', 800, 600, scene('#9cb8d8', 800, 600, tower)),
];
