/** Reading a member of something that is not there: common while a form is empty, so nobody is told. */
export class MissingValueError extends TypeError {}

/** None of them changes a value, runs a function or reads a text as a pattern. */
const textMethods = [
  'at',
  'charAt',
  'charCodeAt',
  'codePointAt',
  'concat',
  'endsWith',
  'includes',
  'indexOf',
  'lastIndexOf',
  'localeCompare',
  'normalize',
  'padEnd',
  'padStart',
  'repeat',
  'replace',
  'replaceAll',
  'slice',
  'split',
  'startsWith',
  'substr',
  'substring',
  'toLocaleLowerCase',
  'toLocaleUpperCase',
  'toLowerCase',
  'toString',
  'toUpperCase',
  'trim',
  'trimEnd',
  'trimStart',
];
const listMethods = ['at', 'concat', 'includes', 'indexOf', 'join', 'lastIndexOf', 'slice', 'toString'];
const numberMethods = ['toFixed', 'toPrecision', 'toString'];

const isObject = (value: unknown): value is object => typeof value === 'object' && value !== null;

function methodsOf(value: unknown): string[] {
  if (typeof value === 'string') return textMethods;
  if (typeof value === 'number') return numberMethods;
  return Array.isArray(value) ? listMethods : [];
}

/** An own member of a record, a list or a text. Functions are no values: none can be reached. */
export function readMember(value: unknown, key: unknown): unknown {
  const name = toText(key);
  if (value === undefined) throw new MissingValueError(`Cannot read '${name}' of a missing value`);
  if (value === null) throw new TypeError(`Cannot read '${name}' of null`);
  if (typeof value !== 'string' && !isObject(value)) return undefined;
  if (!Object.hasOwn(value as object, name)) return undefined;
  const member = (value as Record<string, unknown>)[name];
  return typeof member === 'function' ? undefined : member;
}

export function callMethod(value: unknown, key: unknown, args: unknown[]): unknown {
  const name = toText(key);
  if (value === undefined) throw new MissingValueError(`Cannot call '${name}' of a missing value`);
  if (!methodsOf(value).includes(name)) throw new TypeError(`'${name}' is no method of the value`);
  return (value as Record<string, (...args: unknown[]) => unknown>)[name](...args);
}

function toText(value: unknown): string {
  if (Array.isArray(value)) return value.map((item) => (item == null ? '' : toText(item))).join(',');
  return isObject(value) ? '[object Object]' : String(value);
}

/** Lists and records take part in arithmetic and comparisons as texts. */
const toPlain = (value: unknown): unknown => (isObject(value) ? toText(value) : value);

function isLooselyEqual(left: unknown, right: unknown): boolean {
  return isObject(left) && isObject(right) ? left === right : toPlain(left) == toPlain(right);
}

/** Beside a text nothing is an empty text: `first + ' ' + last` names whoever has no last name, too. */
function add(left: unknown, right: unknown): unknown {
  if (typeof left !== 'string' && typeof right !== 'string') return (left as number) + (right as number);
  return `${left ?? ''}${right ?? ''}`;
}

/** The operands may be of any plain type: the operators convert them as the language asks. */
type Arithmetic = (left: number, right: number) => unknown;

const arithmetic: Record<string, Arithmetic> = {
  '-': (left, right) => left - right,
  '*': (left, right) => left * right,
  '/': (left, right) => left / right,
  '%': (left, right) => left % right,
  '<': (left, right) => left < right,
  '>': (left, right) => left > right,
  '<=': (left, right) => left <= right,
  '>=': (left, right) => left >= right,
  '|': (left, right) => left | right,
  '^': (left, right) => left ^ right,
  '&': (left, right) => left & right,
  '<<': (left, right) => left << right,
  '>>': (left, right) => left >> right,
  '>>>': (left, right) => left >>> right,
};

const plain =
  (operate: Arithmetic) =>
  (left: unknown, right: unknown): unknown =>
    operate(toPlain(left) as number, toPlain(right) as number);

export const binaryOperators: Record<string, (left: unknown, right: unknown) => unknown> = {
  ...Object.fromEntries(Object.entries(arithmetic).map(([name, operate]) => [name, plain(operate)])),
  '+': (left, right) => add(toPlain(left), toPlain(right)),
  '==': isLooselyEqual,
  '!=': (left, right) => !isLooselyEqual(left, right),
  '===': (left, right) => left === right,
  '!==': (left, right) => left !== right,
};

export const unaryOperators: Record<string, (value: unknown) => unknown> = {
  '!': (value) => !value,
  '-': (value) => -(toPlain(value) as number),
  '+': (value) => Number(toPlain(value)),
  '~': (value) => ~(toPlain(value) as number),
};
