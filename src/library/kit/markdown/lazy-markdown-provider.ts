import type { MarkdownProvider } from './markdown-provider';

/** Loads the markdown renderer with the first text that needs it. */
export function lazyMarkdownProvider(): MarkdownProvider {
  let service: Promise<MarkdownProvider> | undefined;
  const load = async () => new (await import('./markdown-service')).MarkdownService();
  return { render: async (text) => (await (service ??= load())).render(text) };
}
