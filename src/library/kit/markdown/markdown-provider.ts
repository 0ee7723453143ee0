import { InjectionToken } from '@angular/core';

export interface MarkdownProvider {
  /** Gives HTML that is not yet safe to show: `markdownRenderer` sanitises it. */
  render(text?: string): string | Promise<string>;
}

export const MarkdownProvider = new InjectionToken<MarkdownProvider>('MarkdownProvider');
