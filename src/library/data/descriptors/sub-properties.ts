/*
 * Builds the members that follow from a property's type or from a claim, without loading anything.
 * Members by type carry the parent's identifier as a prefix, ready to be returned beside it. Those
 * of a claim have bare names instead, because they are the outputs of a source that a mapping
 * renames later.
 */
import { ClaimConfig, FieldType, LinkContentType, Option } from '@sdk';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { traitsOf } from '@library/foundation/records/field-types';
import { StepMetadataField } from '@library/foundation/records/step-metadata-field';
import { claimOption } from './claim-properties';
import { DataProperty } from './data-descriptor';

type Translate = (key: string) => string;

/** The members that a value of the property's own type has; nothing for a type without members. */
export function getSubEntries(property: DataProperty, translate: Translate): DataProperty[] | undefined {
  switch (traitsOf(property.type)?.members) {
    case 'unit':
      return getHierarchySubEntries(property);
    case 'link':
      return getLinkSubEntries(property, translate);
    case 'visits':
      return getStepSubEntries(property, translate);
    // The empty list differs from undefined: it says that the type settles its members and has
    // none to offer, so ReferencedProperties stops here instead of going on to the data source.
    case 'items':
      return [];
    default:
      return undefined;
  }
}

function getHierarchySubEntries({ identifier }: DataProperty): DataProperty[] {
  return [
    { identifier: `${identifier}.id`, type: FieldType.Text, label: 'Id' },
    { identifier: `${identifier}.label`, type: FieldType.Text, label: 'Label' },
  ];
}

/**
 * The content type is the one member, offered as a fixed choice whose identifiers are the link
 * content types and whose names are translated.
 */
function getLinkSubEntries({ identifier, label }: DataProperty, translate: Translate): DataProperty[] {
  const option = (type: LinkContentType, key: string): Option => ({ identifier: type, name: translate(key) });
  return [
    {
      identifier: `${identifier}.type`,
      type: FieldType.Choice,
      label: `${label} ${translate(CommonTK.ContentTypeTypeLabel)}`,
      options: [
        option(LinkContentType.Attachment, CommonTK.ContentTypeAttachmentLabel),
        option(LinkContentType.Form, CommonTK.ContentTypeFormLabel),
        option(LinkContentType.Page, CommonTK.ContentTypePageLabel),
        option(LinkContentType.Url, CommonTK.ContentTypeUrlLabel),
      ],
      asDisplay: false,
      asSort: false,
      asStaticFilter: false,
      asInputFilter: true,
    },
  ];
}

function getStepSubEntries({ identifier }: DataProperty, translate: Translate): DataProperty[] {
  // The second argument is a translation key, not the finished label. The flags are set to false
  // for both times, so a new time added through this helper gets the same limits.
  const time = (key: StepMetadataField, label: string): DataProperty => ({
    identifier: `${identifier}.${key}`,
    type: FieldType.DateTime,
    label: translate(label),
    asDisplay: false,
    asSort: false,
    asInputFilter: false,
    asStaticFilter: false,
    asSearch: false,
  });
  return [
    time(StepMetadataField.LastViewedAt, CommonTK.StepTypeLastViewedAtLabel),
    time(StepMetadataField.LastCompletedAt, CommonTK.StepTypeLastCompletedAtLabel),
  ];
}

/**
 * Both members share the claim's type, label and options and differ by identifier alone. A mapping
 * from "display" to "name" on the property "region" finds the second one and renames it
 * "region.name". A claim without options gives an empty list.
 */
export function getClaimSubEntries({ label, valueType, options = [] }: ClaimConfig): DataProperty[] {
  return ['id', 'display'].map((identifier) => ({
    identifier,
    type: valueType,
    label,
    options: options.map(claimOption),
  }));
}
