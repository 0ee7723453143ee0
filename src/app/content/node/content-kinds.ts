import { InjectionToken } from '@angular/core';
import { ContentOptions, ContentScreen, ContentTypeName } from './content-screen';

/**
 * Stands beside a screen, fetches what it shows, and loads it meanwhile. Runs at the place where the screen will
 * stand: before its first `await` it may inject what the screens around that place provide.
 */
export type OpenContent = (options: ContentOptions) => Promise<ContentScreen>;

/** Every kind of content that the application can show; the navigation leaves out the others. */
export type ContentKinds = Partial<Record<ContentTypeName, () => Promise<OpenContent>>>;

export const ContentKinds = new InjectionToken<ContentKinds>('ContentKinds');
