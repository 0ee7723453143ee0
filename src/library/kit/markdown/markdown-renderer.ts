import {
  DestroyRef,
  Directive,
  ElementRef,
  Injector,
  PendingTasks,
  effect,
  inject,
  input,
  signal,
} from '@angular/core';
import { Router } from '@angular/router';
import { askAgain } from '@library/foundation/device/ask-again';
import { loadLate, loadOnce } from '@library/foundation/load-late';
import { MarkdownProvider } from './markdown-provider';
import { findOwnRoute } from './own-route';

/** What makes a text fit to be shown. */
export const loadSanitizer = loadOnce(async () => {
  const [sanitizer, assets] = await Promise.all([
    import('./sanitize-html'),
    import('./markdown-asset-interpolator'),
  ]);
  return { ...sanitizer, ...assets };
});

/** Shows a markdown text in its host. The one place where HTML from data enters the page. */
@Directive({
  selector: '[markdownRenderer]',
  // Whatever styles the text brings along, it covers nothing outside its host.
  host: { class: 'markdown', dir: 'auto', style: 'contain: paint; overflow-clip-margin: 0.25rem' },
})
export class MarkdownRenderer {
  readonly markdownRenderer = input<string | null>();

  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly provider = inject(MarkdownProvider, { optional: true });
  /** Why a picture has not come. */
  private readonly missing = signal<unknown>(undefined);

  constructor() {
    if (!this.provider) console.warn('Markdown service not provided, render skipped');
    // A listener in a template would draw everything around it anew.
    this.host.addEventListener('click', (event) => this.follow(event));
    askAgain(this.missing, () => void this.fill());
    const tasks = inject(PendingTasks);
    effect((onCleanup) => {
      const text = this.markdownRenderer() ?? '';
      let isCurrent = true;
      onCleanup(() => (isCurrent = false));
      const show = async (rendered = this.render(text)) => {
        const [html] = await Promise.all([rendered, loadSanitizer()]);
        if (isCurrent) await this.draw(html);
      };
      const showAsWritten = () => {
        if (!isCurrent) return;
        // Without a network the renderer may be out of reach; the text is not.
        this.host.textContent = text;
        void loadLate(
          () => show(),
          () => isCurrent,
        );
      };
      // With all scripts there, a text is drawn with what stands around it, which would move otherwise.
      const html = this.render(text);
      const isReady = typeof html === 'string' && loadSanitizer.loaded;
      tasks.run(() => (isReady ? this.draw(html) : show(html).catch(showAsWritten)));
    });
  }

  /** Links to our own pages would start the application anew. */
  private follow(event: MouseEvent): void {
    const route = findOwnRoute(event);
    if (route === undefined) return;
    event.preventDefault();
    if (route) void this.injector.get(Router).navigateByUrl(route);
  }

  private render(text: string): string | Promise<string> {
    return text && this.provider ? this.provider.render(text) : text;
  }

  private async draw(html: string): Promise<void> {
    const { host } = this;
    host.innerHTML = loadSanitizer.loaded!.sanitizeHtml(html);
    if (html.includes('data-id')) await this.fill();
  }

  /** Pictures are asked for as wide as their room, which a condition may hide at first. */
  private async fill(): Promise<void> {
    const { host, injector } = this;
    const container = host.closest('.body-copy');
    if (container && !container.clientWidth) return this.fillOnceShown(container);
    const pictures = injector.get(loadSanitizer.loaded!.MarkdownAssetInterpolator);
    this.missing.set(await pictures.fill(host, container?.clientWidth));
  }

  private fillOnceShown(container: Element): void {
    const size = new ResizeObserver(() => {
      if (!container.clientWidth) return;
      size.disconnect();
      void this.fill();
    });
    size.observe(container);
    this.injector.get(DestroyRef).onDestroy(() => size.disconnect());
  }
}
