import { inject } from '@angular/core';
import { ContentType, PublishedContent, StructureNode } from '@sdk';
import { ShellNavigationService } from '../navigation/navigation-service';
import { ContentComponentFactory } from './content-component-factory';
import { ContentScreen } from './content-screen';
import { findNodeTarget } from './node-target';

/** A screen that has begun to load before its place was drawn. */
export class OpeningScreen {
  constructor(private screen?: Promise<ContentScreen>) {
    // Whoever takes it tells of a failure.
    screen?.catch(() => undefined);
  }

  /** Once: another try loads anew. */
  take(): Promise<ContentScreen> | undefined {
    const { screen } = this;
    this.screen = undefined;
    return screen;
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
  const { type, ...options } = structure ? findNodeTarget(structure) : {};
  // Other kinds of content look around where they will stand.
  if (type !== ContentType.Page) return new OpeningScreen();
  return new OpeningScreen(inject(ContentComponentFactory).create(type, options));
}
