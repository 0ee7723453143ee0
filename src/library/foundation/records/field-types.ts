import { FieldType, QueryOperators } from '@sdk';
import { FilterType } from '../filters/filter-type';

/** What the application knows of a type of field, besides the components that edit and show it. */
interface FieldTypeTraits {
  /** A symbol of the sprite. */
  icon: string | null;
  /** Questions that are answered beside it, with an action or in items of its own, or the parts of its one answer. */
  holds: 'questions' | 'action' | 'items' | 'parts' | null;
  /** The parts of its value that tables can name; nothing where only the source of the value tells them. */
  members: 'unit' | 'link' | 'visits' | 'items' | null;
  /** Whether tables show it, or even sort by it, or records only hold it; nothing for what has no value. */
  column: 'sorted' | 'shown' | 'held' | null;
  filter: FieldTypeFilter | null;
  /**
   * Where a text stands for the value: the parameter of a link fills in a field, with the value itself or with the key
   * of a record; claims are texts; a record that others choose has a title; and a stored form goes by an answer, though
   * not by times, places and pictures, which look alike within a morning.
   */
  texts: readonly ('link' | 'key' | 'claim' | 'title' | 'form')[];
}

interface FieldTypeFilter {
  type: FilterType;
  /** What the filters of a configuration may ask; nothing where only reports have such a filter. */
  operators?: readonly QueryOperators[];
  /** Whether users are offered the filter in tables. */
  isOffered?: boolean;
}

const { Equal, NotEqual, LowerThan, LowerEqual, GreaterThan, GreaterEqual, In, Contains, Descendants } =
  QueryOperators;

export const equality = [Equal, NotEqual];
export const membership = [Equal, NotEqual, In];
const order = [Equal, NotEqual, LowerThan, LowerEqual, GreaterThan, GreaterEqual];
const contents = [Contains];
export const descent = [Descendants];

const { Bool, Choice, Cost, DataSeedArray, HierarchyUnit, NumberRange, OptionArray, Text, TextArray } =
  FilterType;
const { DateRange, DatetimeRange, TimeRange, ZonedDatetimeRange } = FilterType;

const offered = (type: FilterType, operators: QueryOperators[]) => ({ type, operators, isOffered: true });
const configured = (type: FilterType, operators: QueryOperators[]) => ({ type, operators });
const reported = (type: FilterType) => ({ type });

// prettier-ignore
const fieldTypes: Record<FieldType, FieldTypeTraits> = {
  Text:           { icon: 'text',          holds: null,        members: null,     column: 'sorted', filter: configured(Text, equality),          texts: ['link', 'claim', 'title', 'form'] },
  MultiText:      { icon: 'multiText',     holds: null,        members: null,     column: 'sorted', filter: configured(Text, equality),          texts: ['link', 'claim', 'title', 'form'] },
  Phone:          { icon: 'telephone',     holds: null,        members: null,     column: 'shown',  filter: reported(Text),                      texts: ['link', 'claim', 'title'] },
  Email:          { icon: 'mail',          holds: null,        members: null,     column: 'sorted', filter: reported(Text),                      texts: ['link', 'claim', 'title'] },
  Website:        { icon: 'earth',         holds: null,        members: null,     column: 'sorted', filter: reported(Text),                      texts: ['link', 'title'] },
  Number:         { icon: 'number',        holds: null,        members: null,     column: 'sorted', filter: configured(NumberRange, order),      texts: ['link', 'claim', 'title', 'form'] },
  Cost:           { icon: 'cost',          holds: null,        members: null,     column: 'shown',  filter: configured(Cost, order),             texts: [] },
  Date:           { icon: 'date',          holds: null,        members: null,     column: 'sorted', filter: offered(DateRange, order),           texts: ['link', 'claim'] },
  Time:           { icon: 'time',          holds: null,        members: null,     column: 'sorted', filter: offered(TimeRange, order),           texts: ['link', 'claim'] },
  DateTime:       { icon: 'dateTime',      holds: null,        members: null,     column: 'sorted', filter: offered(DatetimeRange, order),       texts: ['link'] },
  ZonedDateTime:  { icon: 'zonedDateTime', holds: null,        members: null,     column: 'shown',  filter: offered(ZonedDatetimeRange, order),  texts: ['claim'] },
  Bool:           { icon: 'bool',          holds: null,        members: null,     column: 'shown',  filter: offered(Bool, equality),             texts: ['claim'] },
  Choice:         { icon: 'singleChoice',  holds: null,        members: null,     column: 'shown',  filter: offered(Choice, membership),         texts: ['form'] },
  MultiChoice:    { icon: 'multiChoice',   holds: null,        members: null,     column: 'shown',  filter: offered(OptionArray, contents),      texts: ['claim', 'form'] },
  TextArray:      { icon: 'text',          holds: null,        members: null,     column: 'shown',  filter: offered(TextArray, contents),        texts: [] },
  Lookup:         { icon: 'lookup',        holds: null,        members: null,     column: 'sorted', filter: offered(DataSeedArray, membership),  texts: ['key', 'form'] },
  Hierarchy:      { icon: 'hierarchy',     holds: null,        members: 'unit',   column: 'shown',  filter: offered(HierarchyUnit, descent),     texts: ['key', 'form'] },
  GeoLocation:    { icon: 'geoLocation',   holds: 'parts',     members: null,     column: 'shown',  filter: null,                                texts: ['claim'] },
  Address:        { icon: 'address',       holds: 'parts',     members: null,     column: 'shown',  filter: null,                                texts: [] },
  Link:           { icon: 'link',          holds: null,        members: 'link',   column: 'shown',  filter: null,                                texts: [] },
  ImageList:      { icon: 'imageList',     holds: null,        members: null,     column: 'shown',  filter: null,                                texts: ['claim'] },
  SoundList:      { icon: 'audio',         holds: null,        members: null,     column: 'shown',  filter: null,                                texts: [] },
  VideoList:      { icon: 'video',         holds: null,        members: null,     column: 'shown',  filter: null,                                texts: [] },
  FileList:       { icon: 'fileList',      holds: null,        members: null,     column: 'shown',  filter: null,                                texts: ['claim'] },
  Repeat:         { icon: 'groupRepeat',   holds: 'items',     members: 'items',  column: 'shown',  filter: null,                                texts: [] },
  Signature:      { icon: 'signature',     holds: null,        members: null,     column: 'held',   filter: null,                                texts: [] },
  Step:           { icon: 'pages',         holds: 'questions', members: 'visits', column: 'held',   filter: null,                                texts: [] },
  Stepper:        { icon: 'stepper',       holds: 'questions', members: null,     column: null,     filter: null,                                texts: [] },
  Section:        { icon: 'section',       holds: 'questions', members: null,     column: null,     filter: null,                                texts: [] },
  Group:          { icon: 'group',         holds: 'questions', members: null,     column: null,     filter: null,                                texts: [] },
  ActionGroup:    { icon: 'actionGroup',   holds: 'action',    members: null,     column: null,     filter: null,                                texts: [] },
  Survey:         { icon: 'survey',        holds: 'questions', members: null,     column: null,     filter: null,                                texts: [] },
  Separator:      { icon: 'separator',     holds: null,        members: null,     column: null,     filter: null,                                texts: [] },
  Content:        { icon: 'content',       holds: null,        members: null,     column: null,     filter: null,                                texts: [] },
  Carousel:       { icon: null,            holds: null,        members: null,     column: null,     filter: null,                                texts: [] },
  LinkList:       { icon: null,            holds: null,        members: null,     column: null,     filter: null,                                texts: [] },
  DefinitionLink: { icon: null,            holds: null,        members: null,     column: null,     filter: null,                                texts: [] },
};

/** A platform that is newer than the application may send types that are not known here. */
export const traitsOf = (type: FieldType): FieldTypeTraits | undefined => fieldTypes[type];

export const fieldTypesWith = (has: (traits: FieldTypeTraits) => boolean): readonly FieldType[] =>
  Object.values(FieldType).filter((type) => has(fieldTypes[type]));

/** Whether its one answer has parts. */
export const holdsParts = ({ type }: { type: FieldType }): boolean => traitsOf(type)?.holds === 'parts';

/** Whether the answers of its fields stand beside its own in the record. */
export const holdsQuestions = ({ type }: { type: FieldType }): boolean =>
  traitsOf(type)?.holds === 'questions';
