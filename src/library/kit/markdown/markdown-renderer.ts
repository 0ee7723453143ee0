import { Directive, ElementRef, Injector, PendingTasks, effect, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { loadLate } from '@library/foundation/load-late';
import { MarkdownAssetInterpolator } from './markdown-asset-interpolator';
import { MarkdownProvider } from './markdown-provider';
import { findOwnRoute } from './own-route';

/** Shows a markdown text in its host. The one place where HTML from data enters the page. */
@Directive({
  selector: '[markdownRenderer]',
  // Whatever styles the text brings along, it covers nothing outside its host.
  host: { class: 'markdown', style: 'contain: paint; overflow-clip-margin: 0.25rem' },
})
export class MarkdownRenderer {
  readonly markdownRenderer = input<string | null>();

  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly provider = inject(MarkdownProvider, { optional: true });

  constructor() {
    if (!this.provider) console.warn('Markdown service not provided, render skipped');
    // A listener in a template would draw everything around it anew.
    this.host.addEventListener('click', (event) => this.follow(event));
    const tasks = inject(PendingTasks);
    effect((onCleanup) => {
      const text = this.markdownRenderer() ?? '';
      let isCurrent = true;
      onCleanup(() => (isCurrent = false));
      const show = async () => {
        const html = text && (await this.render(text));
        if (isCurrent) this.host.innerHTML = html;
      };
      const showAsWritten = () => {
        if (!isCurrent) return;
        // Without a network the renderer may be out of reach; the text is not.
        this.host.textContent = text;
        void loadLate(show, () => isCurrent);
      };
      tasks.run(() => show().catch(showAsWritten));
    });
  }

  /** Links to our own pages would start the application anew. */
  private follow(event: MouseEvent): void {
    const route = findOwnRoute(event);
    if (route === undefined) return;
    event.preventDefault();
    if (route) void this.injector.get(Router).navigateByUrl(route);
  }

  private async render(text: string): Promise<string> {
    const [{ sanitizeHtml }, html] = await Promise.all([
      import('./sanitize-html'),
      this.provider ? this.provider.render(text) : text,
    ]);
    return sanitizeHtml(await this.fillAssets(html));
  }

  private async fillAssets(html: string): Promise<string> {
    if (!html.includes('data-id')) return html;
    const container = this.host.closest('.body-copy');
    return this.injector.get(MarkdownAssetInterpolator).interpolate(html, container?.clientWidth);
  }
}
