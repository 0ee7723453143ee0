/*
 * Puts the application's own components for links and files before those of the library. Each
 * registry looks a field type up in a table and leaves what it does not find to the class it
 * extends. The providers then hand out one instance of each under the library's tokens, so
 * renderers that ask for these get the application's choice.
 */
import { Provider, Type } from '@angular/core';
import {
  CollectionItemComponentRegistry,
  PageComponentRegistry,
  ViewComponentRegistry,
} from '@library/content-display/renderers/content-registries';
import {
  KnCollectionItemComponentRegistry,
  KnPageComponentRegistry,
  KnViewComponentRegistry,
} from '@library/content-display/renderers/display-registries';
import { FieldType } from '@sdk';
import { CustomLink } from './custom-link';
import { FileList } from './file-list';
import { LinkList } from './link-list';

/**
 * Partial, because a type that is missing here is the normal case: it reads as undefined, and the
 * registries go on to the library.
 */
type Displays = Partial<Record<FieldType, Type<unknown>>>;

/** They lead to the other content of the application. */
const links: Displays = {
  [FieldType.Link]: CustomLink,
  [FieldType.DefinitionLink]: CustomLink,
  [FieldType.LinkList]: LinkList,
};
/**
 * A copy with one more entry; the table of links itself stays without files.
 */
const linksAndFiles: Displays = { ...links, [FieldType.FileList]: FileList };

class VeldraPageComponentRegistry extends KnPageComponentRegistry {
  override get(type: FieldType): Type<unknown> | null {
    return linksAndFiles[type] ?? super.get(type);
  }
}

class VeldraViewComponentRegistry extends KnViewComponentRegistry {
  override get(type: FieldType): Type<unknown> | null {
    return linksAndFiles[type] ?? super.get(type);
  }
}

/**
 * Uses the table without files, so a file list within an item of a collection is left to the
 * library, while links in it lead to the same places as on a page.
 */
class ShellCollectionItemComponentRegistry extends KnCollectionItemComponentRegistry {
  override get(type: FieldType): Type<unknown> | null {
    return links[type] ?? super.get(type);
  }
}

/** For the screens of published content: their fields are shown as the application has it. */
export const fieldRegistries: Provider[] = [
  { provide: PageComponentRegistry, useValue: new VeldraPageComponentRegistry() },
  { provide: ViewComponentRegistry, useValue: new VeldraViewComponentRegistry() },
  { provide: CollectionItemComponentRegistry, useValue: new ShellCollectionItemComponentRegistry() },
];
