/*
 * Calls the markdown service directly once it is loaded; until then, answers with a promise that
 * imports the service first and renders afterwards.
 */
import { loadOnce } from '@library/foundation/load-late';
import type { MarkdownProvider } from './markdown-provider';

/** With the first text that needs it. */
export const loadMarkdownService = loadOnce(async () => {
  const { MarkdownService } = await import('./markdown-service');
  return new MarkdownService();
});

export const lazyMarkdownProvider = (): MarkdownProvider => ({
  render: (text) =>
    loadMarkdownService.loaded?.render(text) ?? loadMarkdownService().then((service) => service.render(text)),
});
