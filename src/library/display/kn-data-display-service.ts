/*
 * Turns a stored value and its display info into what a template draws: plain text, or an object
 * such as a link, a place, an option list or a data seed with visible items. File lists, options
 * and seeds are tried first because they need no text. Everything else goes through the inherited
 * displayAsString, and enrich then adds what can be done with that text. A seed leads back into
 * the same method, once for each of its mappings that gives an item, so nested values follow the
 * same path.
 */
import { Service, inject } from '@angular/core';
import {
  DataSeed,
  DataType,
  GeoLocation,
  LinkContentType,
  fieldTypeToDataType,
  isArrayOfType,
  isContentLinkFormData,
  isDataSeed,
  isDictionary,
  isNotNull,
  isPlaced,
  isSignature,
  isString,
  isStringNotEmpty,
  isStringTrimmedNotEmpty,
} from '@sdk';
import { DataDisplayInfo } from '@library/data/display/data-display-info';
import { DataDisplayService } from '@library/data/display/data-display-service';
import {
  DataDisplayDataSeedVisibleItem,
  DataDisplayListItem,
  DataDisplayValue,
} from '@library/data/display/data-display-value';
import { SourceConfig, SourceConfigMapping } from '@library/data/sources/source-config';
import { LocationProvider } from '@library/foundation/location/location-provider';
import { DATA_SEED_DISPLAY } from '@library/foundation/records/data-seed-keys';
import { listOf } from '@library/foundation/records/list-of';
import { LINE_SEPARATOR } from '@library/foundation/separators';
import { getContentLinkDisplay } from './content-link-text';
import { DisplayTexts } from './display-texts';
import { sourceConfigMappings } from './source-config-mappings';

/**
 * A type that is no key here never becomes a link. The empty prefix of a website still counts as
 * present, so lookups are compared with undefined and not tested for truth.
 */
const hrefPrefixes: Partial<Record<DataType, string>> = {
  [DataType.Email]: 'mailto:',
  [DataType.Phone]: 'tel:',
  [DataType.Website]: '',
};

/**
 * Typed as unknown so that includes accepts an info type that may be undefined.
 */
const fileListTypes: readonly unknown[] = [
  DataType.FileList,
  DataType.ImageList,
  DataType.SoundList,
  DataType.VideoList,
];
const optionTypes: readonly unknown[] = [DataType.Choice, DataType.MultiChoice, DataType.Boolean];

const MAP_SIZE = { width: 640, height: 422 };
const MAP_ZOOM = 15;

@Service()
export class KnDataDisplayService extends DisplayTexts implements DataDisplayService {
  /**
   * Null when no provider is bound; places then fall back to a marker.
   */
  private readonly locations = inject(LocationProvider, { optional: true });

  /**
   * The order of the branches matters: the first that fits returns, and a branch whose value has
   * the wrong shape falls through to the text at the end. Only that last step can give undefined,
   * when there is no text.
   */
  displayAsDataDisplayValue(value: unknown, info: DataDisplayInfo = {}): DataDisplayValue | undefined {
    const { type, sourceConfig } = info;
    if (fileListTypes.includes(type) && isNotNull(value)) {
      const files = listOf(value);
      if (isArrayOfType(files, isDictionary)) return files.map(toFileValue);
    }
    // Values that can't be expressed as selected strings give undefined here and go on as text.
    if (info.mapToDataDisplayOptions && optionTypes.includes(type)) {
      const options = this.toOptionsValue(value, info);
      if (options) return options;
    }
    // An undefined seed still gives the object, with no visible items. All four keys are written
    // even when their value is undefined, because isDataDisplayDataSeedValue counts them.
    if (type === DataType.DataSeed && sourceConfig && (value === undefined || isDataSeed(value))) {
      return {
        dataSeed: value,
        sourceConfig,
        display: value && (value[DATA_SEED_DISPLAY] || undefined),
        visibleItems: this.getDataSeedVisibleItems(value, sourceConfig, info.showDisplayVisibleField),
      };
    }
    const text = this.displayAsString(value, info);
    return text === undefined ? undefined : this.enrich(text, value, info);
  }

  displayAsHref(value: unknown, info: DataDisplayInfo = {}): string | undefined {
    // A declared type without a prefix ends here, before the value itself is looked at.
    if (info.type && hrefPrefixes[info.type] === undefined) return undefined;
    const type = this.dataTypeGuard(value, info.type);
    const prefix = type && hrefPrefixes[type];
    // Only the type is handed on, so a format, template or colour in the info can't change the
    // address.
    const text = prefix === undefined ? undefined : this.displayAsString(value, { type });
    return isStringTrimmedNotEmpty(text) ? `${prefix}${text}` : undefined;
  }

  getDataSeedVisibleItems(
    seed: DataSeed | undefined,
    sourceConfig: SourceConfig,
    showDisplayVisibleField?: boolean,
  ): DataDisplayDataSeedVisibleItem[] {
    const index = sourceConfigMappings(sourceConfig);
    if (!seed || !index) return [];
    // A copy, since the splice below would otherwise add the display mapping to the array that
    // belongs to the source config.
    const mappings = [...index.mappingsVisibles];
    const display = index.mappingsTo[DATA_SEED_DISPLAY];
    const isAsked = isNotNull(showDisplayVisibleField);
    // The display mapping goes in second place unless it is already there: [a, b] becomes [a,
    // display, b], and an empty list becomes [display]. This happens for false too; the filter
    // below then takes it out again.
    if (isAsked && display && !mappings.some(isDisplay)) mappings.splice(1, 0, display);

    return mappings.flatMap((mapping) => {
      const item = this.sourceConfigMappingToDataDisplayItem(mapping, seed);
      if (!item) return [];
      // When asked, the flag alone decides about the display mapping: true shows it even without
      // data, false hides it even with data. Other mappings without data stay unless they have
      // hideEmpty.
      const isShown =
        isAsked && isDisplay(mapping)
          ? showDisplayVisibleField
          : item.data !== undefined || !mapping.hideEmpty;
      return isShown ? [{ mapping, item }] : [];
    });
  }

  /** Without a declared type the value's own counts. */
  sourceConfigMappingToDataDisplayItem(
    { to, type: fieldType, label, itemTemplate }: SourceConfigMapping,
    seed: DataSeed,
  ): DataDisplayListItem | undefined {
    // A field type that maps to no data type drops the item, while a missing field type goes on
    // with an undefined type.
    const type = fieldType && fieldTypeToDataType(fieldType);
    if (fieldType && !type) return undefined;
    const info = { type, template: itemTemplate, separator: LINE_SEPARATOR };
    return { term: label, data: this.displayAsDataDisplayValue(seed[to], info) };
  }

  /**
   * Brings one value or a list to a list of strings: 'a' gives ['a'], null gives [], and true
   * gives ['true'] for a boolean type. Anything left that is no string, such as a number, makes
   * the result undefined.
   */
  private toOptionsValue(value: unknown, info: DataDisplayInfo): DataDisplayValue | undefined {
    const isBoolean = info.type === DataType.Boolean;
    const options = isBoolean ? this.booleanOptions(info) : (info.options ?? []);
    const selected = [value]
      .flat()
      .filter(isNotNull)
      .map((item) => (isBoolean && typeof item === 'boolean' ? String(item) : item));
    if (!Array.isArray(options) || !isArrayOfType(selected, isString)) return undefined;
    return { options, selected };
  }

  /** The text with what can be done with it. */
  private enrich(text: string, value: unknown, info: DataDisplayInfo): DataDisplayValue {
    // The first match wins, so a colour turns even an email into a lozenge without a link.
    const { type, colour } = info;
    if (colour) return { label: text, colour };
    const href = this.displayAsHref(value, info);
    if (href) return { href, label: text, target: '_blank' };
    if ((type === DataType.GeoLocation || type === DataType.Address) && isPlaced(value)) {
      return this.toPlaceValue(text, value, info);
    }
    if (type === DataType.Signature && isSignature(value)) return { signature: text };
    // The id of the form data has two roles: it identifies an attachment, but is the address
    // itself for a URL. Other content types show their label only.
    if (type === DataType.Link && isContentLinkFormData(value)) {
      const label = getContentLinkDisplay(value, this.text, info.hideType);
      if (value.type === LinkContentType.Attachment) {
        return { label, attachmentId: value.id, displayAsLink: true };
      }
      // Another page in place of ours would take along what the user is filling in.
      return value.type === LinkContentType.Url
        ? { label, href: value.id, displayAsLink: true, target: '_blank' }
        : label;
    }
    return text;
  }

  private toPlaceValue(label: string, place: GeoLocation, { format }: DataDisplayInfo): DataDisplayValue {
    const { lat, lng } = place;
    const zoom = place.zoom ?? undefined;
    const marker = { lat, lng, zoom };
    // The map image needs the 'map' format and a provider that offers getMapUrl; otherwise the
    // place is a marker with its label.
    if (format !== 'map' || !this.locations?.getMapUrl) return { marker, label };
    // Gives two values, the label and then the image. A zoom of 0 is kept, since only a missing
    // one is replaced by 15.
    return [label, { imageUrl: this.locations.getMapUrl(lat, lng, marker, zoom ?? MAP_ZOOM, MAP_SIZE) }];
  }
}

const isDisplay = ({ to }: SourceConfigMapping) => to === DATA_SEED_DISPLAY;

/** Published files have a title and an address, attachments a name and an identifier. */
function toFileValue({ label, title, url, name, id }: Record<string, unknown>): DataDisplayValue {
  const caption = [label, title].find(isStringNotEmpty);
  if (caption && isStringNotEmpty(url)) return { label: caption, href: url };
  // An entry with neither pair complete becomes an empty text, so the result still has one value
  // per file.
  return isStringNotEmpty(name) && isStringNotEmpty(id) ? { label: name, attachmentId: id } : '';
}
