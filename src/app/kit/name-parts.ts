import { Type } from '@angular/core';

/** What a development build knows of what is drawn. */
declare const ng: {
  getComponent(element: Element): object | null;
  getOwningComponent(element: Element): object | null;
  getDirectives(element: Element): object[];
};

interface Definition {
  selectors: string[][];
  debugInfo?: { filePath?: string };
}

/** Gives each heading of an exhibit, and its title, the selectors and files of the components that stand below it. */
export function nameParts(title: HTMLElement, exhibit: Element): void {
  const owner = ng.getComponent(exhibit);
  const own = [...exhibit.querySelectorAll<HTMLElement>('*')].filter(
    (element) => ng.getOwningComponent(element) === owner,
  );
  let heading = title;
  let parts = new Set<string>();
  delete title.dataset['parts'];
  for (const element of own) {
    if (element.matches('h2')) {
      heading = element;
      parts = new Set();
    }
    for (const part of partsOf(element)) parts.add(part);
    if (parts.size) heading.dataset['parts'] = [...parts].join('\n');
  }
}

function partsOf(element: Element): string[] {
  const component = ng.getComponent(element);
  return [...(component ? [component] : []), ...ng.getDirectives(element)].flatMap((part) => {
    const type = part.constructor as Type<unknown> & { ɵcmp?: Definition; ɵdir?: Definition };
    const { selectors = [], debugInfo } = type.ɵcmp ?? type.ɵdir ?? {};
    // What a component brings along has none.
    if (!selectors.length) return [];
    // Only of components the build knows the file.
    return `${selectors.map(toText).join(', ')} · ${debugInfo?.filePath ?? type.name.replace(/^_/, '')}`;
  });
}

/** An element's name, else that of its first attribute. */
const toText = ([element, attribute]: string[]) => element || `[${attribute}]`;
