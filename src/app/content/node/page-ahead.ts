import { inject } from '@angular/core';
import { ContentType, PublishedContent, StructureNode, patience } from '@sdk';
import { ShellNavigationService } from '../navigation/navigation-service';
import { ContentComponentFactory } from './content-component-factory';
import { ContentScreen, ContentTarget } from './content-screen';
import { findNodeTarget, isSameTarget } from './node-target';

/** A screen that has begun to load before its place was drawn. */
export class OpeningScreen {
  private readonly leaving = new AbortController();
  private screen?: Promise<ContentScreen>;

  constructor(
    private readonly target?: ContentTarget,
    load?: (signal: AbortSignal) => Promise<ContentScreen>,
  ) {
    this.screen = load?.(this.leaving.signal);
    // Whoever takes it tells of a failure.
    this.screen?.catch(() => undefined);
  }

  /**
   * Once: another try loads anew. What the navigation has named before may be gone. The signal tells that nobody waits
   * for it any more.
   */
  take(target: ContentTarget, signal: AbortSignal): Promise<ContentScreen> | undefined {
    const { screen } = this;
    this.screen = undefined;
    if (isSameTarget(target, this.target)) {
      signal.addEventListener('abort', () => this.leaving.abort());
      return screen;
    }
    this.leaving.abort();
    return undefined;
  }
}

/** Asks for the page that welcomes the user as soon as the navigation names it. */
export async function getHome(content: PublishedContent, structure: StructureNode): Promise<void> {
  const { type, identifier } = findNodeTarget(structure);
  // Who asks ahead must not hold on to a request that nobody else waits for.
  const signal = AbortSignal.timeout(patience.blocking);
  if (type === ContentType.Page && identifier) await content.getPage(identifier, { signal });
}

/** Asks for the page that welcomes the user while the frame around it is still being drawn. */
export function pageAhead(): OpeningScreen {
  const { structure } = inject(ShellNavigationService);
  const target = structure ? findNodeTarget(structure) : {};
  const { type, ...options } = target;
  // Other kinds of content look around where they will stand.
  if (type !== ContentType.Page) return new OpeningScreen();
  const factory = inject(ContentComponentFactory);
  return new OpeningScreen(target, (signal) => factory.create(type, { ...options, signal }));
}
