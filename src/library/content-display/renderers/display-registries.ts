/*
 * Decides which component displays a field of which type, with one table each for pages, views and
 * collection items. The tables are built by spreading a shared one, so a change there reaches all
 * three. Each registry class reads one table and answers null for a type without a display. A
 * renderer lists provideDisplays among its providers, which picks the application's registry or
 * else the default.
 */
import { InjectionToken, Provider, Type, inject } from '@angular/core';
import { FieldType } from '@sdk';
import { ComponentRegistry, ComponentRegistryType } from '@library/foundation/forms/component-registry';
import { EmailDisplay, PhoneDisplay, WebsiteDisplay } from '../fields/contact-display';
import { FileListDisplay } from '../fields/file-list-display';
import { ImageListDisplay } from '../fields/image-list-display';
import { LinkDisplay } from '../fields/link-display';
import { LinkListDisplay } from '../links/link-list-display';
import { MarkdownDisplay } from '../fields/markdown-display';
import { MessageDisplay } from '../fields/message-display';
import { AddressDisplay, GeoLocationDisplay } from '../fields/place-display';
import { SoundListDisplay } from '../fields/sound-list-display';
import { TextDisplay } from '../fields/text-display';
import { VideoListDisplay } from '../fields/video-list-display';

/**
 * Partial lets a table leave types out; the registries turn such gaps into null.
 */
type Displays = Partial<Record<FieldType, Type<unknown>>>;

/**
 * Has no Displays annotation, because that would make each key optional and the completeness check
 * on itemDisplays would no longer compile.
 */
const displays = {
  [FieldType.Link]: LinkDisplay,
  [FieldType.DefinitionLink]: LinkDisplay,
  [FieldType.ImageList]: ImageListDisplay,
  [FieldType.FileList]: FileListDisplay,
  [FieldType.SoundList]: SoundListDisplay,
  [FieldType.VideoList]: VideoListDisplay,
  [FieldType.LinkList]: LinkListDisplay,
};

/**
 * Plain types such as Text and Number have no entry here, so a page gets null for them.
 */
const pageDisplays: Displays = { ...displays, [FieldType.MultiText]: MessageDisplay };

const compoundDisplays = {
  ...displays,
  [FieldType.Text]: TextDisplay,
  [FieldType.Number]: TextDisplay,
  [FieldType.Date]: TextDisplay,
  [FieldType.Time]: TextDisplay,
  [FieldType.DateTime]: TextDisplay,
  [FieldType.MultiText]: MarkdownDisplay,
  [FieldType.Phone]: PhoneDisplay,
  [FieldType.Email]: EmailDisplay,
  [FieldType.Website]: WebsiteDisplay,
  [FieldType.Address]: AddressDisplay,
  [FieldType.GeoLocation]: GeoLocationDisplay,
};

/**
 * The same object as compoundDisplays, not a copy. Bool and Choice are missing from it, so a view
 * gets null where an item gets TextDisplay.
 */
const viewDisplays: Displays = compoundDisplays;

/**
 * The satisfies clause demands an entry for each FieldType, so a new type must be given a display
 * or listed as undefined before this compiles. Entries after the spread win over those in it.
 */
const itemDisplays: Displays = {
  ...compoundDisplays,
  [FieldType.Bool]: TextDisplay,
  [FieldType.MultiChoice]: TextDisplay,
  [FieldType.TextArray]: TextDisplay,
  [FieldType.Choice]: TextDisplay,
  // Published content shows none of these.
  [FieldType.Section]: undefined,
  [FieldType.Group]: undefined,
  [FieldType.Stepper]: undefined,
  [FieldType.Step]: undefined,
  [FieldType.ActionGroup]: undefined,
  [FieldType.Survey]: undefined,
  [FieldType.Carousel]: undefined,
  [FieldType.Content]: undefined,
  [FieldType.Separator]: undefined,
  [FieldType.Repeat]: undefined,
  [FieldType.Signature]: undefined,
  [FieldType.Cost]: undefined,
  [FieldType.ZonedDateTime]: undefined,
  [FieldType.Lookup]: undefined,
  [FieldType.Hierarchy]: undefined,
} satisfies Record<FieldType, Type<unknown> | undefined>;

/** What shows the fields of a page. An application may derive its own from here. */
export class KnPageComponentRegistry implements ComponentRegistry {
  readonly type = ComponentRegistryType.Display;

  get(type: FieldType): Type<unknown> | null {
    return pageDisplays[type] ?? null;
  }
}

export class KnViewComponentRegistry implements ComponentRegistry {
  readonly type = ComponentRegistryType.Display;

  get(type: FieldType): Type<unknown> | null {
    return viewDisplays[type] ?? null;
  }
}

export class KnCollectionItemComponentRegistry implements ComponentRegistry {
  readonly type = ComponentRegistryType.Display;

  get(type: FieldType): Type<unknown> | null {
    // Types listed as undefined, such as Cost, become null here, as the return type promises.
    return itemDisplays[type] ?? null;
  }
}

/** Lets the fields below be shown as the application wants it, or else as the library does. */
export function provideDisplays(
  token: InjectionToken<ComponentRegistry>,
  Default: new () => ComponentRegistry,
): Provider {
  // Runs once for each component instance that needs it. The optional lookup gives null when the
  // application has bound nothing, and only then is a default created.
  return { provide: ComponentRegistry, useFactory: () => inject(token, { optional: true }) ?? new Default() };
}
