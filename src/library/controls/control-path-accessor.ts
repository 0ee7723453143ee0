/*
 * Resolves path strings to controls in a form tree. A path is split into tokens, its leading $ or
 * ../ choose the base, and the rest is walked from there, branching at iterators and wildcards.
 * The result is therefore a list, empty when nothing matches. Nothing is cached, so each call sees
 * the tree as it then stands.
 */
import { AbstractControl, FormArray, FormGroup } from '@angular/forms';
import { ControlPathOperator } from '@library/foundation/expressions/control-path-operator';

/**
 * The name goes with Identifier and Recursive, the index with Index; walk relies on that pairing.
 */
interface Token {
  operator: ControlPathOperator;
  controlName?: string;
  controlIndex?: number;
}

/**
 * The capturing group makes split keep the separators. "../" has to stand before "..", and ".."
 * before ".", or the shorter one would match first.
 */
const separators = /(\$|\.\.\/|\.\.|\.|\[\*\]*|\[\d*\]*)/;

const operators: Record<string, ControlPathOperator> = {
  $: ControlPathOperator.Root,
  '../': ControlPathOperator.Parent,
  '*': ControlPathOperator.Wildcard,
  '[*]': ControlPathOperator.Iterator,
};

function tokenize(path: string): Token[] {
  // "lines[1].price" becomes "lines", "[1]" and "price".
  const pieces = path.split(separators).filter((piece) => piece && piece !== '.');
  const tokens: Token[] = [];
  for (let piece = pieces.shift(); piece !== undefined; piece = pieces.shift()) {
    // Empty brackets mean the first item, as Number('') is 0. An unclosed "[*" matches neither
    // this nor an operator and ends up as a name.
    const index = /^\[(\d*)\]/.exec(piece);
    if (piece === '..') {
      // Takes the next piece as the name at once; at the end of a path the name is empty, which
      // subtree reads as any.
      tokens.push({ operator: ControlPathOperator.Recursive, controlName: pieces.shift() ?? '' });
    } else if (Object.hasOwn(operators, piece)) {
      tokens.push({ operator: operators[piece] });
    } else if (index) {
      tokens.push({ operator: ControlPathOperator.Index, controlIndex: Number(index[1]) });
    } else {
      tokens.push({ operator: ControlPathOperator.Identifier, controlName: piece });
    }
  }
  return tokens;
}

const itemsOf = (control: AbstractControl): AbstractControl[] =>
  control instanceof FormArray ? control.controls : [];

const membersOf = (control: AbstractControl): Record<string, AbstractControl> =>
  control instanceof FormGroup ? control.controls : {};

/** The control and all below it, parents first; with a name, only those that their group holds under it. */
function subtree(control: AbstractControl, name = '', heldAs = ''): AbstractControl[] {
  // Array items get no key, so they never match a name themselves, but the search goes on into
  // them. It also goes on below a match.
  return [
    ...(!name || name === heldAs ? [control] : []),
    ...Object.entries(membersOf(control)).flatMap(([key, child]) => subtree(child, name, key)),
    ...itemsOf(control).flatMap((item) => subtree(item, name)),
  ];
}

/**
 * Needs at least one token; get and follow both check this before they call.
 */
function walk(control: AbstractControl, [token, ...rest]: Token[]): AbstractControl[] {
  const follow = (next: AbstractControl | undefined) =>
    next ? (rest.length ? walk(next, rest) : [next]) : [];

  switch (token.operator) {
    case ControlPathOperator.Recursive:
      // Ends the walk: "..name.other" finds the same as "..name".
      return subtree(control, token.controlName);
    case ControlPathOperator.Wildcard:
      // With no name after it, a wildcard takes the control and everything below. With one, only
      // child groups are entered, so "*.name" from the root gives person.name but not the root's
      // own name.
      if (!rest[0]?.controlName) return subtree(control);
      return Object.values(membersOf(control))
        .filter((child) => child instanceof FormGroup)
        .flatMap(follow);
    case ControlPathOperator.Iterator:
      return itemsOf(control).flatMap(follow);
    case ControlPathOperator.Index:
      return follow(itemsOf(control)[token.controlIndex!]);
    case ControlPathOperator.Identifier: {
      const members = membersOf(control);
      // The check for own members keeps a name such as "toString" from finding an inherited
      // function.
      return follow(Object.hasOwn(members, token.controlName!) ? members[token.controlName!] : undefined);
    }
    default:
      // Reached by a $ or ../ that takeBase left over. From the root, "../../name" loses only its
      // first "../", and the second finds nothing.
      return [];
  }
}

/** Follows the `$` and `../` that a path begins with, and takes them off the tokens. */
function takeBase(control: AbstractControl, tokens: Token[]): AbstractControl {
  const operator = tokens[0]?.operator;
  if (operator !== ControlPathOperator.Root && operator !== ControlPathOperator.Parent) return control;
  // Changes the caller's array, on which get relies to walk only the remaining tokens.
  tokens.shift();
  if (operator === ControlPathOperator.Root) return control.root;
  // At the root a step up stays where it is, so "../name" still finds the root's name.
  return control.parent ? takeBase(control.parent, tokens) : control;
}

/** Finds controls by a path from a starting control: `../amount`, `$.person.name`, `items[*].price`, `..email`. */
export class ControlPathAccessor {
  constructor(private readonly control: AbstractControl | null | undefined) {}

  get(path: string): AbstractControl[] {
    if (!this.control) {
      console.warn('starting control is undefined all results will be empty until this is set.');
      return [];
    }
    const tokens = tokenize(path);
    const base = takeBase(this.control, tokens);
    return tokens.length ? walk(base, tokens).filter((control) => control !== this.control) : [base];
  }

  /** The path from the root to a control, or null for one without a parent. */
  getPath(control: AbstractControl | null | undefined): string | null {
    if (!control?.parent) return null;
    let path = '';
    for (let child = control; child.parent; child = child.parent) {
      // The climb goes from the control to the root, so each segment is put in front.
      path = segmentOf(child, child.parent) + path;
    }
    return `$${path}`;
  }
}

function segmentOf(control: AbstractControl, parent: FormGroup | FormArray): string {
  if (parent instanceof FormArray) return `[${parent.controls.indexOf(control)}]`;
  const names = Object.keys(parent.controls).filter((name) => parent.controls[name] === control);
  return names.map((name) => `.${name}`).join('');
}
