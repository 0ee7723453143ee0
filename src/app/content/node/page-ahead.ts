import { inject } from '@angular/core';
import { ContentType, PublishedContent, StructureNode } from '@sdk';
import { ShellNavigationService } from '../navigation/navigation-service';
import { ContentComponentFactory } from './content-component-factory';
import { ContentScreen, ContentTarget } from './content-screen';
import { findNodeTarget, isSameTarget } from './node-target';

/** A screen that has begun to load before its place was drawn. */
export class OpeningScreen {
  constructor(
    private readonly target?: ContentTarget,
    private screen?: Promise<ContentScreen>,
  ) {
    // Whoever takes it tells of a failure.
    screen?.catch(() => undefined);
  }

  /** Once: another try loads anew. What the navigation has named before may be gone. */
  take(target: ContentTarget): Promise<ContentScreen> | undefined {
    const { screen } = this;
    this.screen = undefined;
    return isSameTarget(target, this.target) ? screen : undefined;
  }
}

/** Asks for the page that welcomes the user as soon as the navigation names it. */
export async function getHome(content: PublishedContent, structure: StructureNode): Promise<void> {
  const { type, identifier } = findNodeTarget(structure);
  if (type === ContentType.Page && identifier) await content.getPage(identifier);
}

/** Asks for the page that welcomes the user while the frame around it is still being drawn. */
export function pageAhead(): OpeningScreen {
  const { structure } = inject(ShellNavigationService);
  const target = structure ? findNodeTarget(structure) : {};
  const { type, ...options } = target;
  // Other kinds of content look around where they will stand.
  if (type !== ContentType.Page) return new OpeningScreen();
  return new OpeningScreen(target, inject(ContentComponentFactory).create(type, options));
}
