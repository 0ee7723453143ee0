/*
 * Checks which sizes of a picture are asked for and how much room it takes before it arrives.
 */
import { FieldType } from '@sdk';
import { provideContent, showValue } from '../testing/show-content';

const images = ['a', 'b', 'c', 'd'].map((url) => ({ url, title: `Picture ${url}` }));

beforeEach(() => provideContent());

async function open(field = {}) {
  const element = await showValue({ type: FieldType.ImageList, ...field }, images);
  const pictures = [...element.querySelectorAll('img')];
  // The stubbed address carries the request after its first comma; a picture not yet asked for
  // gives an empty text.
  const asked = () => pictures.map((picture) => decodeURI(picture.src.split(',')[1] ?? ''));
  return { element, pictures, asked };
}

it('asks for a picture in the size in which it is drawn, when its page is about to show', async () => {
  const { element, pictures, asked } = await open();
  // Denser screens count as 2, so a width of 500 asks for 1000 at most.
  const ratio = Math.min(devicePixelRatio, 2);
  element.style.width = '500px';
  await expect.poll(asked).toEqual([`a-${500 * ratio}`, `b-${500 * ratio}`, '', '']);
  element.querySelector<HTMLElement>('[aria-label=action_next]')!.click();
  await expect.poll(() => asked()[2]).toBe(`c-${500 * ratio}`);
  expect(pictures[1].alt).toBe('Picture b');
});

// At a width of 500, the default shape of 2 gives 250, and 400 by 300 gives 375.
it.each([
  [{}, 250],
  [{ minWidth: 400, minHeight: 300 }, 375],
])('keeps its place before it arrives: %o', async (field, height) => {
  const { element, pictures } = await open(field);
  element.style.width = '500px';
  expect(pictures[0].clientHeight).toBe(height);
});
