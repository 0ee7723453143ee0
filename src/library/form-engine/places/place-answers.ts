import {
  Address,
  FieldType,
  GeoLocation,
  isAddress,
  isDictionary,
  isGeoLocation,
  isNumber,
  isPlaced,
  isStringTrimmedNotEmpty,
} from '@sdk';
import { RuntimeField } from '@library/data/runtime-definition';
import { openParts, shownParts } from './place-parts';

/** What makes up a place, by the keys of its parts, also of those that a field doesn't show. */
export type PlaceAnswers = Readonly<Record<string, unknown>>;

export const splitPlace = (field: RuntimeField, place: unknown): PlaceAnswers =>
  field.type === FieldType.Address ? splitAddress(field, place) : splitPosition(place);

/** What the record keeps of them; nothing as long as they are no place. */
export const joinPlace = (field: RuntimeField, answers: PlaceAnswers): Address | GeoLocation | undefined =>
  field.type === FieldType.Address ? joinAddress(field, answers) : joinPosition(answers);

/** The position that a record holds, without what else it holds. */
function toPosition(place: unknown): GeoLocation | undefined {
  if (!isGeoLocation(place)) return undefined;
  const { lat, lng, zoom } = place;
  return { lat, lng, ...(isNumber(zoom) && { zoom }) };
}

export const filledTexts = (answers: PlaceAnswers): Record<string, string> =>
  Object.fromEntries(
    Object.entries(answers).filter((entry): entry is [string, string] => isStringTrimmedNotEmpty(entry[1])),
  );

function splitPosition(place: unknown): PlaceAnswers {
  if (!isDictionary(place)) return {};
  const { lat, lng } = place;
  return { lat, lng, map: toPosition(place) };
}

function joinPosition({ lat, lng, map }: PlaceAnswers): GeoLocation | undefined {
  const position = toPosition({ lat, lng, zoom: (map as GeoLocation | undefined)?.zoom });
  return position && isOnEarth(position) ? position : undefined;
}

const isOnEarth = ({ lat, lng }: GeoLocation) => Math.abs(lat) <= 90 && Math.abs(lng) <= 180;

/** A whole address would be wrong in the others, as in "Postcode". */
const wideLines = ['address1', 'address2', 'suburb', 'city'];

/** One that was kept as one text would look like none: the text stands in the first line that can hold it. */
function splitAddress(field: RuntimeField, place: unknown): PlaceAnswers {
  const map = toPosition(place);
  const { lat, lng, zoom, ...texts } = isDictionary(place) ? place : { formattedAddress: place };
  const lines = linesOf(field);
  const whole =
    texts['formattedAddress'] ?? (Object.keys(filledTexts(texts)).length ? undefined : figures(map));
  const isOneText = lines.length && whole && !lines.some((line) => texts[line]);
  // Where nobody can type, the device must be able to fill a line in.
  const others = openParts(field).length ? wideLines : lines;
  const line = lines.find((each) => wideLines.includes(each)) ?? others[0];
  return { ...texts, ...(isOneText && !texts[line] && { [line]: whole }), map };
}

function joinAddress(field: RuntimeField, answers: PlaceAnswers): Address | undefined {
  const { formattedAddress, ...texts } = filledTexts(answers);
  const lines = linesOf(field);
  const position = answers['map'] as GeoLocation | undefined;
  const keepsPosition = !openParts(field).length || shownParts(field).includes('map');
  // Beside what the user edits, the whole would soon be out of date.
  const whole = lines.length ? undefined : (formattedAddress ?? figures(position));
  const address = { ...(whole && { formattedAddress: whole }), ...texts, ...(keepsPosition && position) };
  const hasText = !lines.length || lines.some((line) => texts[line]);
  return hasText && isAddress(address) ? address : undefined;
}

const linesOf = (field: RuntimeField) => shownParts(field).filter((part) => part !== 'map');

/** Name a place of which nothing better is known. */
const figures = (position?: GeoLocation) =>
  isPlaced(position) ? `${position.lat}, ${position.lng}` : undefined;
