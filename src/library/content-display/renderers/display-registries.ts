import { Provider, Type, InjectionToken, inject } from '@angular/core';
import { FieldType } from '@sdk';
import { ComponentRegistry, ComponentRegistryType } from '@library/foundation/forms/component-registry';
import { TextDisplay } from '../fields/text-display';

type Displays = Partial<Record<FieldType, Type<unknown>>>;

const displays: Displays = {};

const compoundDisplays: Displays = {
  ...displays,
  [FieldType.Text]: TextDisplay,
  [FieldType.Number]: TextDisplay,
  [FieldType.Date]: TextDisplay,
  [FieldType.Time]: TextDisplay,
  [FieldType.DateTime]: TextDisplay,
};

const itemDisplays: Displays = {
  ...compoundDisplays,
  [FieldType.Bool]: TextDisplay,
  [FieldType.MultiChoice]: TextDisplay,
  [FieldType.TextArray]: TextDisplay,
};

/** What shows the fields of a page. An application may derive its own from here. */
export class KnPageComponentRegistry implements ComponentRegistry {
  readonly type = ComponentRegistryType.Display;

  get(type: FieldType): Type<unknown> | null {
    return displays[type] ?? null;
  }
}

export class KnViewComponentRegistry implements ComponentRegistry {
  readonly type = ComponentRegistryType.Display;

  get(type: FieldType): Type<unknown> | null {
    return compoundDisplays[type] ?? null;
  }
}

export class KnCollectionItemComponentRegistry implements ComponentRegistry {
  readonly type = ComponentRegistryType.Display;

  get(type: FieldType): Type<unknown> | null {
    return itemDisplays[type] ?? null;
  }
}

/** Lets the fields below be shown as the application wants it, or else as the library does. */
export function provideDisplays(
  token: InjectionToken<ComponentRegistry>,
  Default: new () => ComponentRegistry,
): Provider {
  return { provide: ComponentRegistry, useFactory: () => inject(token, { optional: true }) ?? new Default() };
}
