import { DestroyRef, Injector, Provider, inject } from '@angular/core';
import { ContentComponentFactory } from './content-component-factory';
import { ContentOptions, ContentScreen, ContentTypeName } from './content-screen';

export type OpenScreen = ContentScreen & { injector: Injector };

/**
 * Opens content at the place that asks. What was begun for it ends when the next opens there, and with the place itself.
 */
export function injectOpener() {
  const [factory, parent, destroyRef] = [
    inject(ContentComponentFactory),
    inject(Injector),
    inject(DestroyRef),
  ];
  let end: () => void = () => undefined;
  destroyRef.onDestroy(() => end());

  return {
    load: (type: ContentTypeName | undefined, options: ContentOptions): Promise<ContentScreen> =>
      factory.create(type, options, parent),
    /** With what the place itself knows better than the screen. */
    open(screen: ContentScreen, own: Provider[] = []): OpenScreen {
      end();
      const injector = Injector.create({ providers: [screen.providers ?? [], own], parent });
      end = () => injector.destroy();
      if (destroyRef.destroyed) end();
      return { ...screen, injector };
    },
  };
}
