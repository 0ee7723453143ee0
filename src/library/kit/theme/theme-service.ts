import type { Renderer2, RendererFactory2 } from '@angular/core';
import { RendererStyleFlags2 } from '@angular/core';

/** Values such as colours and radii by their names in camel case. */
export type Theme = Record<string, string | null | undefined>;

/** Writes a theme as custom properties on one element, usually the root of the page. */
export class ThemeService {
  private current: Theme = {};
  private readonly renderer: Renderer2;

  constructor(
    private readonly element: HTMLElement,
    rendererFactory: RendererFactory2,
  ) {
    this.renderer = rendererFactory.createRenderer(null, null);
  }

  get theme(): Theme {
    return this.current;
  }

  set theme(theme: Theme | null | undefined) {
    for (const [name] of entriesOf(this.current)) this.removeStyle(toKebabCase(name));
    this.current = theme ?? {};
    for (const [name, value] of entriesOf(this.current)) this.setStyle(toKebabCase(name), value);
  }

  setStyle(name: string, value: string): void {
    this.renderer.setStyle(this.element, `--${name}`, value, RendererStyleFlags2.DashCase);
  }

  removeStyle(name: string): void {
    this.renderer.removeStyle(this.element, `--${name}`, RendererStyleFlags2.DashCase);
  }
}

const entriesOf = (theme: Theme) =>
  Object.entries(theme).filter((entry): entry is [string, string] => entry[1] != null);

const toKebabCase = (name: string) => name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`);
