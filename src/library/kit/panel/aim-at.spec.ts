/*
 * Checks in real layout that a target keeps its distance from the top edge of its scrolling area
 * while heights around it change. Tests build the area anew, start aiming or holding, resize parts
 * and measure that distance. Polling gives the observers time to answer.
 */
import { aimAt, keepStill } from './aim-at';

/** Ten parts in an area of 200 pixels, in a box that scrolls sideways. The user wants to see the eighth. */
function page() {
  const area = document.createElement('div');
  area.className = 'kn-scrolls';
  // Without `overflow-anchor: none` the browser could hold the place itself, and the tests would
  // prove nothing.
  area.style.cssText = 'box-sizing: border-box; height: 200px; overflow-anchor: none';
  area.innerHTML = `<div class="kn-sideways">${'<p style="height: 100px; margin: 0"></p>'.repeat(10)}</div>`;
  document.body.append(area);
  onTestFinished(() => area.remove());
  const parts = [...area.querySelectorAll('p')];
  const target = parts[7];
  const place = () => Math.round(target.getBoundingClientRect().top - area.getBoundingClientRect().top);
  const grow = () => (parts[0].style.height = `${parts[0].offsetHeight + 300}px`);
  return { area, parts, target, place, grow };
}

it.each([false, true])(
  'shows a place, also when the page above it grows later (smoothly: %s)',
  async (isSmooth) => {
    const { target, place, grow } = page();
    aimAt(target, { isSmooth, room: 10 });
    await expect.poll(place).toBe(10);
    grow();
    await expect.poll(place).toBe(10);
  },
);

it('leaves the page to the user who scrolls', async () => {
  const { target, place, grow } = page();
  aimAt(target);
  expect(place()).toBe(0);
  window.dispatchEvent(new WheelEvent('wheel'));
  grow();
  // A poll would pass at once here, before an observer that still held the place could move it
  // back.
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(place()).toBe(300);
});

it('keeps a place still, also when the page below it gets shorter again and again', async () => {
  const { area, parts, target, place, grow } = page();
  area.scrollTop = 700;
  keepStill(target);
  grow();
  await expect.poll(place).toBe(0);
  // After growing, the target starts at 1000 and needs 1200 pixels of content to reach the top.
  // The steps leave 1240, 1180 and 1120, so spare padding has to fill in.
  for (const part of [parts[9], parts[8], target]) {
    part.style.height = '40px';
    await expect.poll(place).toBe(0);
  }
});
