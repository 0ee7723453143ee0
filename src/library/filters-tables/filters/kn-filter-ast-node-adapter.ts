/*
 * Turns the value chosen in a filter into the query nodes that ask for it. The type of the entry
 * decides which operator is usual and which part of the value is compared. From there the value
 * goes through ask for a single comparison, askRange for two ends or askStatus for the state of a
 * user. An empty list means that the filter asks for nothing, which is how blank values, open
 * range ends and unreadable numbers end up.
 */
import {
  AstNode,
  CostModelFormat,
  FieldType,
  HierarchyUnitFormData,
  NodeType,
  Q,
  QueryOperators,
  ZonedDateTime,
  getUserStatusInfoFlags,
  isDictionary,
  isNotNull,
  isString,
} from '@sdk';
import { ExpressionFunctions } from '@library/foundation/expressions/expression-functions';
import { FilterType } from '@library/foundation/filters/filter-type';
import { ValidatorFunctions } from '@library/foundation/validators/validator-functions';
import type { FilterAstNodeAdapter } from './filter-ast-node-adapter';
import type { FilterEntry, FilterRange, FilterValue } from './filter-entry';
import { firstInstant, holdsInstants, lastInstant, throughMinute } from './instant-bounds';

const { Contains, Descendants, Equal, GreaterEqual, Has, Hasnt, In, LowerEqual } = QueryOperators;

export class KnFilterAstNodeAdapter implements FilterAstNodeAdapter {
  transform(value: FilterValue, entry: FilterEntry): AstNode[] {
    if (ValidatorFunctions.isEmpty(value)) return [];
    switch (entry.type) {
      case FilterType.Text:
      case FilterType.Date:
      case FilterType.Time:
      case FilterType.Datetime:
        return ask(entry, Equal, value);
      case FilterType.Number:
        // A text that is no number becomes NaN here, which isAsked refuses, so "abc" adds no
        // condition instead of a comparison that can't hold.
        return ask(entry, Equal, Number(value));
      case FilterType.Bool:
        return ask(entry, Equal, bools[value as string]);
      case FilterType.Cost:
        return ask(entry, Equal, (value as CostModelFormat).amount);
      case FilterType.ZonedDatetime:
        return ask(entry, Equal, (value as ZonedDateTime).value);
      case FilterType.HierarchyUnit:
        return ask(entry, Descendants, (value as HierarchyUnitFormData).id);
      case FilterType.NumberRange:
      case FilterType.TimeRange:
      case FilterType.DateRange:
      case FilterType.DatetimeRange:
      case FilterType.ZonedDatetimeRange:
        return askRange(entry, value as FilterRange<string | number | ZonedDateTime>);
      case FilterType.OptionArray:
        // Without a loader the property is taken to hold one of the chosen options, with one to
        // hold several. An operator set on the entry goes before both, which is how a MultiChoice
        // with plain options still asks for Contains.
        return ask(entry, entry.loader ? Contains : In, keysOf(value));
      case FilterType.TextArray:
        return ask(entry, Contains, keysOf(value));
      case FilterType.Choice:
      case FilterType.DataSeed:
      case FilterType.DataSeedArray:
      case FilterType.User:
      case FilterType.Company:
        return ask(entry, In, keysOf(value));
      case FilterType.UserStatus:
        return askStatus(value);
      default: {
        // The assignment to never stops the build when a filter type is added without a case. At
        // run time such a type is logged and asks for nothing.
        const unknown: never = entry.type;
        console.error(
          `KnFilterAstNodeAdapter.transform: filterType '${unknown}' not supported in filter with identifier '${entry.identifier}'`,
        );
        return [];
      }
    }
  }
}

/**
 * The options of a yes-or-no filter are identified by the texts "true" and "false", while the
 * query compares real booleans.
 */
const bools: Partial<Record<string, boolean>> = { true: true, false: false };

/** An empty text or what is no number asks for nothing. */
const isAsked = (value: unknown) => isNotNull(value) && value !== '' && !Number.isNaN(value);

function ask(entry: FilterEntry, usual: QueryOperators, value: unknown): AstNode[] {
  return isAsked(value) ? [compare(entry, entry.queryOperator ?? usual, value)] : [];
}

/**
 * The name to query can differ from that of the filter: an entry for company with the query
 * identifier company.id asks in(company.id,(7)).
 */
function compare({ identifier, queryIdentifier }: FilterEntry, op: QueryOperators, value: unknown): AstNode {
  return new Q(NodeType.Operator, op, Q.identifier(queryIdentifier ?? identifier), Q.value(value));
}

/** Both ends belong to the range. */
function askRange(entry: FilterEntry, range: FilterRange<string | number | ZonedDateTime>): AstNode[] {
  // A zoned bound is an object of which only the value is compared. A bound that isn't given stays
  // undefined and adds no node, so { from: '2024-03-01' } gives a single "ge".
  const [from, to] = [range.from, range.to].map((bound) => (isDictionary(bound) ? bound['value'] : bound));
  return [
    ...(isAsked(from) ? [compare(entry, GreaterEqual, lowerBound(from, entry))] : []),
    ...(isAsked(to) ? [compare(entry, LowerEqual, upperBound(to, entry))] : []),
  ];
}

/**
 * Zoned ranges are left out, so their bounds are not turned into instants by lowerBound and
 * upperBound.
 */
const isDated = ({ type }: FilterEntry) => type === FilterType.DateRange || type === FilterType.DatetimeRange;

function lowerBound(from: unknown, entry: FilterEntry): unknown {
  return isDated(entry) && holdsInstants(entry) ? firstInstant(String(from)) : from;
}

function upperBound(to: unknown, entry: FilterEntry): unknown {
  // This goes first because an entry that holds instants may also take bare dates as input, and
  // its end must then be an instant, not the next date.
  if (isDated(entry) && holdsInstants(entry)) return lastInstant(String(to));
  // With bare dates as input, a range to 2024-03-02 asks for values up to 2024-03-03. The text
  // "2024-03-02T23:59" sorts before "2024-03-03", whereas it would sort after "2024-03-02" and be
  // lost.
  const endsWithDay = entry.type === FilterType.DatetimeRange && entry.inputType === FieldType.Date;
  // Any time of the last day comes before the bare date of the next, also in the order of texts.
  if (endsWithDay) return ExpressionFunctions.toDate(ExpressionFunctions.add(to, 1, 'days'));
  return isString(to) ? throughMinute(to) : to;
}

/** What records hold of what was chosen: the id of a seed, the identifier of an option, or a text itself. */
function keysOf(value: FilterValue): unknown[] {
  // Wrapping in an array and flattening treats one item and a list alike. Object() lets a bare
  // text be destructured too: it has neither key, so the text itself is kept. Thus { _id: '7' }
  // gives "7", { identifier: 'a' } gives "a", and "a" stays "a".
  return [value].flat().map((item) => {
    const { _id, identifier } = Object(item) as { _id?: unknown; identifier?: unknown };
    return _id || identifier || item;
  });
}

/**
 * The names queried are fixed here, so the identifiers and operator of the entry have no say. An
 * active status needs one node, any other status two.
 */
function askStatus(status: FilterValue): AstNode[] {
  const flags = getUserStatusInfoFlags(status);
  if (!flags) return [];
  const { isActive, lastActivationReason: reason } = flags;
  const isActiveNode = Q.eq('isActive', isActive);
  if (isActive) return [isActiveNode];
  // Inactive users are told apart by whether a reason is present at all, not by which one it is:
  // undefined asks for records without one.
  const reasonNode = new Q(
    NodeType.Operator,
    reason === undefined ? Hasnt : Has,
    Q.identifier('lastActivationReason'),
  );
  return [isActiveNode, reasonNode];
}
