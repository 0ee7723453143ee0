/*
 * Walks a syntax tree once and leaves nested closures behind, so later evaluations need no tree.
 * `compile` picks a builder by node type and calls itself for the children; at run time the
 * closures hand one `Surroundings` object down and values back up. Reading members, calling
 * methods and applying operators are left to `expression-values`. Some mistakes throw while
 * compiling, such as an empty place in a list, others only when the closure runs, such as an
 * unknown function.
 */
import jsep from 'jsep';
import { ExpressionContext } from './expression-context';
import { binaryOperators, callMethod, readMember, unaryOperators } from './expression-values';
import { ExpressionNode, readTextLiteral } from './parse-expression';

/** Each function gets the context after the arguments that the expression gives it. */
export type FunctionTable = Readonly<Record<string, (...args: never[]) => unknown>>;

/**
 * Holds no scope or context of its own, so one result can be cached and run on many records.
 */
export type CompiledExpression = (
  scope: unknown,
  context: ExpressionContext,
  functions: FunctionTable,
) => unknown;

interface Surroundings {
  scope: unknown;
  context: ExpressionContext;
  functions: FunctionTable;
}

type Evaluate<Value = unknown> = (surroundings: Surroundings) => Value;

/**
 * Turns a syntax tree into functions that call each other. No text ever becomes code, so an expression
 * reaches only what it is given. Throws for what the tree allows and the language does not.
 */
export function compileExpression(tree: ExpressionNode): CompiledExpression {
  const evaluate = compile(tree);
  return (scope, context, functions) => evaluate({ scope, context, functions });
}

function compile(expression: ExpressionNode): Evaluate {
  const node = expression as jsep.CoreExpression;
  switch (node.type) {
    case 'Literal':
      return compileLiteral(node);
    case 'Identifier':
      return compileName(node.name);
    case 'MemberExpression': {
      const [object, key] = compileMember(node);
      return (surroundings) => readMember(object(surroundings), key(surroundings));
    }
    case 'CallExpression':
      return compileCall(node);
    case 'UnaryExpression': {
      const operate = unaryOperators[node.operator];
      const value = compile(node.argument);
      return (surroundings) => operate(value(surroundings));
    }
    case 'BinaryExpression':
      return compileBinary(node);
    case 'ConditionalExpression': {
      // Only the chosen branch runs: with `a` 1 and `b` 0, `a ? b : name` gives 0 and leaves
      // `name` unread.
      const [test, consequent, alternate] = [node.test, node.consequent, node.alternate].map(compile);
      return (surroundings) => (test(surroundings) ? consequent : alternate)(surroundings);
    }
    case 'ArrayExpression':
      return compileList(node.elements);
    default:
      // `this`, and several expressions in one text or one pair of brackets, stand for nothing.
      return () => null;
  }
}

function compileLiteral({ value, raw }: jsep.Literal): Evaluate {
  if (typeof value !== 'string') return () => value;
  // An escaped break is a backslash and a letter in `raw` and passes; only a real one is refused.
  if (/[\r\n]/.test(raw)) throw new SyntaxError('A quoted text may not hold a line break.');
  const text = readTextLiteral(raw);
  return () => text;
}

function compileName(name: string): Evaluate {
  if (name.startsWith('$context')) return ({ context }) => context;
  if (!name.startsWith('$')) return ({ scope }) => readMember(scope, name);
  const member = name.slice(1);
  // `$user` reads `user` from the context, but `$` leaves an empty name and `$1` a digit, so both
  // fail while compiling.
  if (!member || /^\d/.test(member)) throw new SyntaxError(`'${name}' is no name.`);
  return ({ context }) => readMember(context, member);
}

function compileMember({ object, property, computed }: jsep.MemberExpression): [Evaluate, Evaluate] {
  const { name } = property as jsep.Identifier;
  // A name after a dot is itself the key; if it were compiled, `record.c` would look for `c` in
  // the scope.
  return [compile(object), computed ? compile(property) : () => name];
}

function compileCall({ callee, arguments: args }: jsep.CallExpression): Evaluate {
  const values = compileList(args);
  if (callee.type === 'Identifier') {
    const { name } = callee as jsep.Identifier;
    // The name is sought in the function table alone and only at run time, so a function in the
    // scope can't be called and `unknown(1)` still compiles.
    return (surroundings) => callFunction(name, values(surroundings), surroundings);
  }
  if (callee.type === 'MemberExpression') {
    const [object, key] = compileMember(callee as jsep.MemberExpression);
    return (surroundings) => callMethod(object(surroundings), key(surroundings), values(surroundings));
  }
  // Throwing is put off until the call runs, so `name.at()()` passes validation and fails on
  // evaluation.
  return () => {
    throw new TypeError('Only functions and methods can be called.');
  };
}

function callFunction(name: string, args: unknown[], { functions, context }: Surroundings): unknown {
  // Own members only, so an inherited `valueOf` is refused like an unknown name.
  if (!Object.hasOwn(functions, name)) throw new TypeError(`There is no function '${name}'.`);
  return functions[name](...([...args, context] as never[]));
}

function compileBinary({ operator, left, right }: jsep.BinaryExpression): Evaluate {
  const [first, second] = [compile(left), compile(right)];
  // The result is an operand, not a boolean, and the right side may stay unread: with `b` 0, `b &&
  // missing.member` gives 0 instead of throwing.
  if (operator === '&&') return (surroundings) => first(surroundings) && second(surroundings);
  if (operator === '||') return (surroundings) => first(surroundings) || second(surroundings);
  const operate = binaryOperators[operator];
  return (surroundings) => operate(first(surroundings), second(surroundings));
}

function compileList(elements: (ExpressionNode | null)[]): Evaluate<unknown[]> {
  const items = elements.map((element) => {
    // `[a,,b]` has a null between its commas, while the comma that ends `[a, [b], ]` adds no item.
    if (!element) throw new SyntaxError('A list may not hold an empty place.');
    return compile(element);
  });
  return (surroundings) => items.map((item) => item(surroundings));
}
