/*
 * Drives the markdown directive in a real page, from a text set on a host component to the DOM
 * that results. `show` sets the texts one by one, waits until the directive is done and hands back
 * its element. All tests share one mock in place of the platform's assets, whose calls are cleared
 * before each test while its behaviour stays. A test that replaces that behaviour for good
 * therefore has to put it back, and provider overrides must come before `show` creates the
 * component.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { asWritten } from '@library/foundation/dictionaries/as-written';
import { ErrorType, KnRequestError, PublishedContent } from '@sdk';
import { lazyMarkdownProvider } from './lazy-markdown-provider';
import { MarkdownProvider } from './markdown-provider';
import { MarkdownRenderer } from './markdown-renderer';
import { MarkdownService } from './markdown-service';

/**
 * The directive measures the nearest `.body-copy`, so its fixed 800px are what every percentage
 * below is taken of: `width=50%` asks for 400.
 */
@Component({
  selector: 'kn-markdown-host',
  imports: [MarkdownRenderer],
  template: `<div class="body-copy" style="width: 800px"><div [markdownRenderer]="text()"></div></div>`,
})
class Host {
  readonly text = signal<string | undefined>(undefined);
}

const findAsset = async (id: string) => {
  if (id === 'gone') throw new Error('Not found');
  return `https://assets.test/${id}`;
};
/**
 * Wraps `findAsset` instead of holding it inline, so that tests which answer otherwise can restore
 * it by name.
 */
const getAssetUrl = vi.fn(findAsset);

async function show(...texts: string[]): Promise<HTMLElement> {
  TestBed.configureTestingModule({ providers: [{ provide: PublishedContent, useValue: { getAssetUrl } }] });
  const fixture = TestBed.createComponent(Host);
  // Drawing after each text starts the directive's effect for each. Set in one go, only the last
  // text would ever reach it, and nothing would be overtaken.
  for (const text of texts) {
    fixture.componentInstance.text.set(text);
    fixture.detectChanges();
  }
  // The directive registers its work as a pending task, so this also waits for scripts, HTML and
  // the addresses of pictures in visible containers.
  await fixture.whenStable();
  return fixture.nativeElement.querySelector('.body-copy > div');
}

describe('markdownRenderer', () => {
  beforeEach(() => {
    getAssetUrl.mockClear();
    const provider = { provide: MarkdownProvider, useFactory: lazyMarkdownProvider };
    TestBed.configureTestingModule({ providers: [provider] });
  });

  it('shows markdown, of several texts the last one', async () => {
    expect((await show('first', '*Hello* <b>you</b>')).innerHTML.trim()).toBe(
      '<p><em>Hello</em> <b>you</b></p>',
    );
  });

  it('draws a text with what stands around it, and its pictures in their room', async () => {
    // Brings in the renderer and the sanitiser. Only with both loaded is the next component drawn
    // within `detectChanges`.
    await show('first');
    const fixture = TestBed.createComponent(Host);
    fixture.componentInstance.text.set('*Now* !img(a1 width=400 aspectRatio=4x3)');
    fixture.detectChanges();
    const host = fixture.nativeElement as HTMLElement;
    expect(host.querySelector('em')?.textContent).toBe('Now');
    // Nothing was awaited since drawing, so the address is still to come, yet the height is there:
    // 400 * 3 / 4 = 300.
    expect(host.querySelector('img')?.height).toBe(300);
  });

  it.each([
    '[verify](https://x.test) ![](https://x.test/a.png)',
    'Ann <ops> & *Co*',
    '# www.x.test',
    'O’Neil_1_',
  ])('shows what people have written as it stands: %s', async (name) => {
    // The name stands within a sentence, and has to come out letter for letter without becoming a
    // link, a picture or emphasis.
    const host = await show(`Delete ${asWritten(name)}?`);
    expect([host.textContent!.trim(), host.querySelector('a, img, em')]).toEqual([`Delete ${name}?`, null]);
  });

  // Without a route the router stays untouched. For `#rules` that is because the route found is
  // empty, for the file and the other host because there is none.
  it.each([
    ['/sites/3?tab=1', '/sites/3?tab=1'],
    ['sites/3', '/sites/3'],
    [new URL('/#/sites/3', location.href).href, '/sites/3'],
    ['#rules', undefined],
    ['/assets/rules.pdf', undefined],
    ['https://x.test/sites/3', undefined],
  ])('opens a link to %s in the application only when it leads there', async (address, route) => {
    const host = await show(`[**Site**](${address})`);
    const navigate = vi.spyOn(TestBed.inject(Router), 'navigateByUrl').mockResolvedValue(true);
    // It has to bubble, as the directive listens on its host and not on the link, and to be
    // cancelable for `preventDefault` to work.
    const click = new MouseEvent('click', { bubbles: true, cancelable: true });
    // The page of the tests stays where it is.
    addEventListener('click', (event) => event.preventDefault(), { once: true });
    // The click lands on the bold text inside the link, so the link must be found from a
    // descendant.
    host.querySelector('strong')!.dispatchEvent(click);
    expect(navigate.mock.calls).toEqual(route ? [[route]] : []);
  });

  it('asks for images in the size that suits their container', async () => {
    const host = await show(
      '!img[5" pipe](a1b2 "Steel, black" width=50% aspectRatio=16x9) and !img(c3 width="300" crop="top left")',
    );
    const [pipe, plan] = host.querySelectorAll('img');
    // 50% of 800 is 400, and 400 * 9 / 16 gives the height of 225. The quote in `5" pipe` must not
    // end the alternative text.
    expect([pipe.alt, pipe.title, pipe.src]).toEqual([
      '5" pipe',
      'Steel, black',
      'https://assets.test/a1b2?w=400&h=225',
    ]);
    // Measured without waiting for the picture to load: its room is kept from the start.
    expect([pipe.loading, pipe.clientWidth, pipe.clientHeight]).toEqual(['lazy', 400, 225]);
    expect(plan.src).toBe('https://assets.test/c3?w=300&crop=top+left');
  });

  it('shows a picture that comes whole as the platform would have scaled it', async () => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 1000, height: 1000 });
    // A data address takes no size or crop parameters, so here the page itself has to do the
    // scaling.
    getAssetUrl.mockResolvedValue(canvas.toDataURL());
    // `mockClear` before the next test forgets calls only; this answer would otherwise stay for
    // all later tests.
    onTestFinished(() => void getAssetUrl.mockReset().mockImplementation(findAsset));
    const host = await show('!img(a1 width=60) !img(a2 width=50% aspectRatio=4x1 crop=top)');
    const [logo, plan] = host.querySelectorAll('img');
    // The first picture states no proportions. Its height of 60 follows from the square itself,
    // which is known only once loaded.
    await expect.poll(() => [logo, plan].every(({ complete }) => complete)).toBe(true);
    expect([logo.clientWidth, logo.clientHeight]).toEqual([60, 60]);
    // Half of 800 is 400, and 4x1 makes that 100 high. `crop=top` then decides which part of the
    // square remains.
    expect([plan.clientWidth, plan.clientHeight]).toEqual([400, 100]);
    const { objectFit, objectPosition } = getComputedStyle(plan);
    expect([objectFit, objectPosition]).toEqual(['cover', '50% 0%']);
  });

  it('cuts the part in numbers out of a picture that comes whole', async () => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 100, height: 100 });
    // The filled area is the one that the crop names by its edges: from 20 to 80 across and 40 to
    // 70 down, thus 60 by 30.
    canvas.getContext('2d')!.fillRect(20, 40, 60, 30);
    getAssetUrl.mockResolvedValue(canvas.toDataURL());
    onTestFinished(() => void getAssetUrl.mockReset().mockImplementation(findAsset));
    const host = await show('!img(a1 crop=20,40,80,70)');
    const picture = host.querySelector('img')!;
    await expect.poll(() => [picture.naturalWidth, picture.naturalHeight]).toEqual([60, 30]);
    const drawn = canvas.getContext('2d')!;
    // The canvas is used again, so the old drawing goes first: what is read below comes from the
    // cut picture alone.
    drawn.clearRect(0, 0, 100, 100);
    drawn.drawImage(picture, 0, 0);
    const corners = [drawn.getImageData(1, 1, 1, 1), drawn.getImageData(58, 28, 1, 1)];
    // The fourth value of a pixel is its opacity. 255 near both opposite corners shows that the
    // cut holds the filled area and no empty margin.
    expect(corners.map(({ data }) => data[3])).toEqual([255, 255]);
  });

  it('asks for a picture once there is room for it, and again when the platform may answer', async () => {
    // Loads the scripts beforehand. The text has no picture, so the count of requests stays at
    // zero.
    await show('first');
    getAssetUrl.mockRejectedValueOnce(new KnRequestError('', ErrorType.Connection));
    const fixture = TestBed.createComponent(Host);
    const box = fixture.nativeElement.querySelector('.body-copy') as HTMLElement;
    // A hidden box has a width of 0, for which no size could be worked out; the directive then
    // waits for a `ResizeObserver` to report one.
    box.style.display = 'none';
    fixture.componentInstance.text.set('!img(a1 width=50%)');
    await fixture.whenStable();
    expect(getAssetUrl).not.toHaveBeenCalled();
    box.style.display = '';
    await expect.poll(() => getAssetUrl.mock.calls.length).toBe(1);
    // The first request failed for want of a connection, so the browser's sign that it is back
    // brings the second, which succeeds.
    dispatchEvent(new Event('online'));
    await expect.poll(() => box.querySelector('img')?.src).toBe('https://assets.test/a1?w=400');
  });

  it('leaves web addresses alone, and assets that are gone without one', async () => {
    const host = await show('!img(https://x.test/a.png width=10) !vid(v1 width=10) !img(gone width=10)');
    const sources = [...host.querySelectorAll('img, video')].map((asset) => asset.getAttribute('src'));
    expect(sources).toEqual(['https://x.test/a.png', 'https://assets.test/v1', null]);
    expect(host.querySelector('video')?.controls).toBe(true);
    // The web address is missing here: it was never looked up. `gone` was, and its failure leaves
    // the picture without a `src`.
    expect(getAssetUrl.mock.calls.flat()).toEqual(['v1', 'gone']);
  });

  it('does not look for assets inside automatic links', async () => {
    const host = await show('<https://x.test/!img(a1_width=10)> !img(b2 width=10)');
    // Only `b2` may become a picture. Taking `a1` out of the address would break the link and make
    // it two.
    expect(host.querySelectorAll('img')).toHaveLength(1);
  });

  it.each([
    ['<script>window.hacked = true</script>Hi'],
    ['<img src="x" onerror="window.hacked = true">Hi'],
    ['!img[" onerror="window.hacked = true](https://x.test/none.png width=1)Hi'],
    ['<iframe srcdoc="<script>parent.hacked = true</script>"></iframe>Hi'],
    ['[Hi](javascript:window.hacked=true)'],
    ['<a href="javascript:window.hacked=true">Hi</a>'],
    ['<style>body { display: none }</style>Hi'],
  ])('shows the text of %s and runs nothing', async (text) => {
    const host = await show(text);
    // A `javascript:` address runs only when its link is followed.
    for (const link of host.querySelectorAll('a')) link.click();
    // Failed pictures and followed links run their scripts later than this call, so a check at
    // once would prove nothing.
    await new Promise((resolve) => setTimeout(resolve, 20));
    expect(host.textContent).toContain('Hi');
    expect(host.querySelector('script, iframe, style, [onerror]')).toBeNull();
    expect(window).not.toHaveProperty('hacked');
  });

  it('shows no field and no button, and lets nothing take the place of an icon', async () => {
    const host = await show(
      '<b id="info" class="kn-button">Hi</b> <input type="password" /><button>Sign in</button>\n\n<svg><symbol id="info" /></svg>',
    );
    // Waits for the text first, as the absence checked next would also hold for an empty host.
    await expect.poll(() => host.textContent).toContain('Hi');
    expect(host.querySelector('[id], [class], input, button')).toBeNull();
  });

  it('lets no link lead a window of ours elsewhere', async () => {
    const targets = ['x', '_top', '_self', ''];
    const links = targets.map((target) => `<a href="https://x.test" rel="opener" target="${target}">a</a>`);
    const host = await show(links.join(' '));
    // Joined, a relation that survived would show up in front, as in `opener_blank`.
    const shown = [...host.querySelectorAll('a')].map(({ rel, target }) => rel + target);
    expect(shown).toEqual(['_blank', '_blank', '_self', '']);
  });

  it.each([
    '<a download href="https://x.test">a</a>',
    '<svg><a href="https://x.test" target="_self"><text>a</text></a></svg>',
    '<map><area href="https://x.test"></map>',
  ])('lets %s lead nowhere but beside our window', async (text) => {
    const host = await show(text);
    // None of these is a plain link that the click listener looks after, so even a stated `_self`
    // gives way to `_blank`.
    expect(host.querySelector('[href]')?.getAttribute('target')).toBe('_blank');
  });

  it('reads a text of thousands of unfinished images at once', async () => {
    const start = performance.now();
    // 40,000 characters with 5,000 beginnings and no end: searching the whole rest anew from each
    // one would take far too long.
    await show('!img( " '.repeat(5000));
    expect(performance.now() - start).toBeLessThan(2000);
  });

  it('shows a text as written until its renderer has arrived', async () => {
    vi.spyOn(console, 'warn').mockReturnValue();
    let arrive!: (html: string) => void;
    const late = new Promise<string>((resolve) => (arrive = resolve));
    // The value for one call goes first: the first rendering fails, and the next one waits for
    // `late`.
    const render = vi.fn().mockReturnValue(late).mockRejectedValueOnce(new Error('No network'));
    TestBed.overrideProvider(MarkdownProvider, { useValue: { render } });
    const host = await show('*load*');
    // The second try is not part of the pending task, so `show` returns while it is still open.
    expect(host.textContent).toBe('*load*');
    arrive('<em>load</em>');
    await expect.poll(() => host.innerHTML).toBe('<em>load</em>');
  });

  it('begins an Arabic text at the right, and an English list in it at the left, with its bullets', async () => {
    const host = await show('<p>مرحبا</p><ul><li>Hello</li></ul>');
    // The item gets its direction from its list, which the sanitiser gives a `dir` of its own;
    // otherwise it would inherit the Arabic one.
    const directions = [host, host.querySelector('li')!].map((part) => getComputedStyle(part).direction);
    expect(directions).toEqual(['rtl', 'ltr']);
  });

  it('keeps the words and numbers of a table whole, which scrolls sideways for them', async () => {
    const host = await show('<table><tr><td>Betonfestigkeitsklasse</td><td>12.50</td></tr></table>');
    host.style.width = '120px';
    const table = host.querySelector('table')!;
    expect(table.scrollWidth).toBeGreaterThan(table.clientWidth);
    // The browser keeps this at 0 for an element that cannot scroll.
    table.scrollLeft = 1000;
    expect(table.scrollLeft).toBeGreaterThan(0);
    expect(host.querySelectorAll('td')[1].offsetHeight).toBeLessThan(60);
  });

  it('covers nothing beside it', async () => {
    const host = await show('<a href="https://x.test" style="position: fixed; inset: 0">Hi</a>');
    const { left, bottom } = host.getBoundingClientRect();
    // Unconfined, the link would fill the window. The point lies 9px below the host, beyond the
    // 0.25rem that its clipping leaves free.
    expect(document.elementFromPoint(left + 9, bottom + 9)?.closest('a')).toBeFalsy();
  });

  it('sanitises also without a provider', async () => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    TestBed.overrideProvider(MarkdownProvider, { useValue: null });
    const host = await show('*Hi* <b onclick="x()">you</b>');
    expect(host.innerHTML).toBe('*Hi* <b>you</b>');
    expect(warn).toHaveBeenCalledWith('Markdown service not provided, render skipped');
  });
});

// A missing text is an empty one and logs nothing. The number makes the parser throw, which
// accounts for the single entry in each log.
it('gives nothing for a text that cannot be rendered', () => {
  const logs = [vi.spyOn(console, 'warn').mockReturnValue(), vi.spyOn(console, 'error').mockReturnValue()];
  const service = new MarkdownService();
  expect(service.render()).toBe('');
  expect(service.render(7 as unknown as string)).toBe('');
  for (const log of logs) expect(log).toHaveBeenCalledOnce();
});
