/*
 * Ties each data type to the TypeScript type of its values and to a guard that checks them at run
 * time. verifyDataType asks the guard of a given type, and detectDataType goes the other way,
 * trying the guards in a fixed order until one accepts the value. castDataByDataType skips the
 * guards and only narrows the static type. Both verifying and casting first make sure that the
 * type name is known, as it may come from data.
 */
import {
  Guard,
  isArrayOfType,
  isBoolean,
  isDictionary,
  isNumber,
  isString,
  isStringNotEmpty,
} from '../guards';
import { Claim, ClaimsRecord, isClaim, isClaimsRecord } from '../values/claim';
import { ContentLinkFormData, isContentLinkFormData } from '../values/content-link';
import { CostModelFormat, isCostModelFormat } from '../values/cost';
import { DataSeed, isChoice, isDataSeed } from '../values/data-seed';
import { DataType } from '../values/data-type';
import { isDate, isDateTime, isOffsetDateTime, isTime } from '../values/date-texts';
import { FileData, isFileData } from '../values/file-data';
import {
  HierarchyPath,
  HierarchyPaths,
  HierarchyStep,
  HierarchyUnitFormData,
  isHierarchyPath,
  isHierarchyStep,
  isHierarchyUnitFormData,
  isHierarchyUnitsPath,
} from '../values/hierarchy';
import { isRepeat, isStringArray } from '../values/lists';
import { Address, GeoLocation, isAddress, isGeoLocation } from '../values/location';
import { CompanyInfo, Manager, isCompanyInfo, isManager } from '../values/people';
import { isEmail, isPhone, isSignature, isWebsite } from '../values/text-patterns';
import { ZonedDateTime, isZonedDateTime } from '../values/zoned-date-time';

/** What a value of each data type is. */
export interface DataTypeValues {
  [DataType.Number]: number;
  [DataType.Boolean]: boolean;
  [DataType.String]: string;
  /**
   * Phone, email, website, dates and signature are all plain strings to the compiler; only their
   * guards tell them apart.
   */
  [DataType.Phone]: string;
  [DataType.Email]: string;
  [DataType.Website]: string;
  [DataType.Date]: string;
  [DataType.Time]: string;
  [DataType.DateTime]: string;
  [DataType.OffsetDateTime]: string;
  [DataType.Signature]: string;
  /**
   * Text for a choice without outputs, a seed for one with them; users of the value have to tell
   * the two apart.
   */
  [DataType.Choice]: string | DataSeed;
  [DataType.ZonedDateTime]: ZonedDateTime;
  [DataType.Cost]: CostModelFormat;
  [DataType.GeoLocation]: GeoLocation;
  [DataType.Address]: Address;
  [DataType.Link]: ContentLinkFormData;
  [DataType.HierarchyStep]: HierarchyStep;
  [DataType.HierarchyUnit]: HierarchyUnitFormData;
  [DataType.DataSeed]: DataSeed;
  [DataType.Claim]: Claim;
  [DataType.ClaimsRecord]: ClaimsRecord;
  [DataType.CompanyInfo]: CompanyInfo;
  [DataType.Manager]: Manager;
  [DataType.StringArray]: string[];
  [DataType.MultiChoice]: string[];
  [DataType.Repeat]: Record<string, unknown>[];
  /**
   * The four kinds of file lists share one shape and one guard, so a value alone cannot tell
   * images from sounds.
   */
  [DataType.FileList]: FileData[];
  [DataType.ImageList]: FileData[];
  [DataType.SoundList]: FileData[];
  [DataType.VideoList]: FileData[];
  [DataType.HierarchyPath]: HierarchyPath;
  [DataType.HierarchyPaths]: HierarchyPaths;
}

const isFileList: Guard<FileData[]> = (value) => isArrayOfType(value, isFileData);

/**
 * The mapped type demands a guard for each data type and ties its result to DataTypeValues, so the
 * interface and this table have to change together.
 */
const guards: { [T in DataType]: Guard<DataTypeValues[T]> } = {
  [DataType.Number]: isNumber,
  [DataType.Boolean]: isBoolean,
  [DataType.String]: isString,
  [DataType.Phone]: isPhone,
  [DataType.Email]: isEmail,
  [DataType.Website]: isWebsite,
  [DataType.Date]: isDate,
  [DataType.Time]: isTime,
  [DataType.DateTime]: isDateTime,
  [DataType.OffsetDateTime]: isOffsetDateTime,
  [DataType.Signature]: isSignature,
  [DataType.Choice]: isChoice,
  [DataType.ZonedDateTime]: isZonedDateTime,
  [DataType.Cost]: isCostModelFormat,
  [DataType.GeoLocation]: isGeoLocation,
  [DataType.Address]: isAddress,
  [DataType.Link]: isContentLinkFormData,
  [DataType.HierarchyStep]: isHierarchyStep,
  [DataType.HierarchyUnit]: isHierarchyUnitFormData,
  [DataType.DataSeed]: isDataSeed,
  [DataType.Claim]: isClaim,
  [DataType.ClaimsRecord]: isClaimsRecord,
  [DataType.CompanyInfo]: isCompanyInfo,
  [DataType.Manager]: isManager,
  [DataType.StringArray]: isStringArray,
  // Each option must be a text that is not empty.
  [DataType.MultiChoice]: (value) => isArrayOfType(value, isStringNotEmpty),
  [DataType.Repeat]: isRepeat,
  [DataType.FileList]: isFileList,
  [DataType.ImageList]: isFileList,
  [DataType.SoundList]: isFileList,
  [DataType.VideoList]: isFileList,
  [DataType.HierarchyPath]: isHierarchyPath,
  [DataType.HierarchyPaths]: isHierarchyUnitsPath,
};

function isDataType(type: unknown): type is DataType {
  // Own keys only: 'toString' would otherwise find the method that objects inherit, and its truthy
  // text would pass for a successful check.
  return isString(type) && Object.hasOwn(guards, type);
}

/** Whether a value already has the shape of the type. */
export function verifyDataType<T extends DataType>(value: unknown, type: T): value is DataTypeValues[T] {
  // The name is checked first, so an unknown type gives false where calling a missing guard would
  // throw.
  return isDataType(type) && guards[type](value);
}

/** Names the type of a value without looking at it. */
export function castDataByDataType<T extends DataType>(
  value: unknown,
  type: T,
): DataTypeValues[T] | undefined {
  // 'x' cast to Number comes back as the text 'x'. Use verifyDataType where the shape matters.
  return isDataType(type) ? (value as DataTypeValues[T]) : undefined;
}

// The first that fits counts: the more a shape asks for, the earlier it stands.
const listTypes = [
  DataType.StringArray,
  DataType.HierarchyPath,
  DataType.HierarchyPaths,
  DataType.FileList,
  DataType.Repeat,
];
/**
 * A hierarchy unit can carry the id and label of a step and the _id and _display of a seed, so it
 * is tried before both. Claims are not in the list and are never detected as such.
 */
const dictionaryTypes = [
  DataType.ZonedDateTime,
  DataType.Cost,
  DataType.Link,
  DataType.HierarchyUnit,
  DataType.HierarchyStep,
  DataType.DataSeed,
  DataType.GeoLocation,
  DataType.Address,
  DataType.Manager,
  DataType.CompanyInfo,
];
/**
 * String accepts any text and so must follow all the narrower text types; one placed after it
 * would never be reached.
 */
const scalarTypes = [
  DataType.OffsetDateTime,
  DataType.DateTime,
  DataType.Time,
  DataType.Date,
  DataType.Signature,
  DataType.Phone,
  DataType.Email,
  DataType.Website,
  DataType.String,
  DataType.Boolean,
  DataType.Number,
];

/** Of texts of which nobody has said what they are, "12.5", "3.5kg" and the article "Bolt.M8" are no websites. */
const looksLikeAddress = /:\/\/|\.[a-z]{2,}$/;

/**
 * The kind of value picks the list to search, so a record is never tested as a text. Null lands
 * among the scalars, where nothing fits, and the type is undefined. An empty list is a
 * StringArray, the first list type tried.
 */
export function detectDataType<T>(data: T): { type: DataType | undefined; data: T } {
  const types = Array.isArray(data) ? listTypes : isDictionary(data) ? dictionaryTypes : scalarTypes;
  const isType = (type: DataType) =>
    verifyDataType(data, type) && (type !== DataType.Website || looksLikeAddress.test(String(data)));
  return { type: types.find(isType), data };
}
