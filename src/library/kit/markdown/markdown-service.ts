/*
 * Turns markdown into HTML by the CommonMark rules, extended by a syntax for assets; when parsing
 * throws, it logs the text and the error and gives an empty string.
 */
import { Service } from '@angular/core';
import MarkdownIt from 'markdown-it';
import { registerAssetMarkdownSyntax } from './asset-syntax';
import type { MarkdownProvider } from './markdown-provider';

/** Renders markdown with the images and videos of the platform. */
@Service({ autoProvided: false })
export class MarkdownService implements MarkdownProvider {
  /**
   * This preset lets HTML in the text through, so `<b>` works.
   */
  private readonly renderer = new MarkdownIt('commonmark');

  constructor() {
    registerAssetMarkdownSyntax(this.renderer);
  }

  render(text = ''): string {
    try {
      return this.renderer.render(text);
    } catch (error) {
      console.warn('MarkdownService.render: Parse exception for text', text);
      console.error(error);
      return '';
    }
  }
}
