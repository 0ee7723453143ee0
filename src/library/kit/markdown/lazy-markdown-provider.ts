import type { MarkdownProvider } from './markdown-provider';

/** Loads the markdown renderer with the first text that needs it. */
export function lazyMarkdownProvider(): MarkdownProvider {
  let service: MarkdownProvider | undefined;
  return {
    async render(text) {
      const { MarkdownService } = await import('./markdown-service');
      return (service ??= new MarkdownService()).render(text);
    },
  };
}
