/*
 * Evaluates the formulas in a card's rows. A cell that starts with "=" is parsed into a tree, the
 * tree is evaluated against the inputs and the rows computed so far, and the result becomes
 * available to later rows under the row's id. Null stands for "no result" throughout: wrong types,
 * unknown names, division by zero and syntax errors end as null instead of stopping the card.
 */
import { type FormulaFunction, type FormulaOperator, type FormulaTree, parseFormula } from './parseFormula';

/** Values that a formula can use, by name: the user's inputs and the rows above the formula. */
type FormulaScope = Readonly<Record<string, unknown>>;

/** Rounds 0.5 up and -0.5 down, as people do. */
export function roundHalfAway(value: number, digits = 0): number {
  const factor = 10 ** Math.trunc(Math.min(10, Math.max(0, digits)));
  const rounded = Math.floor(Math.abs(value) * factor + 0.5) / factor;
  return value < 0 || Object.is(value, -0) ? -rounded : rounded;
}

/** Strings give null, even if they look like numbers. */
function numberOf(value: unknown): number | null {
  if (typeof value === 'boolean') return Number(value);
  return typeof value === 'number' && Number.isFinite(value) ? value : null;
}

/**
 * Any string but the empty one is true, even "0". Null, 0 and NaN are false.
 */
const isTrue = (value: unknown) => (typeof value === 'string' ? value !== '' : Boolean(numberOf(value)));
const finiteOrNull = (value: number) => (Number.isFinite(value) ? value : null);
const sum = (values: readonly number[]) => values.reduce((sum, value) => sum + value, 0);

type NumberFunction = (first: number, ...rest: number[]) => number | null;

/**
 * The arguments have passed `numberOf`, so they are finite, but their count isn't checked before:
 * `pow` and `clamp` do that themselves. Functions of one value ignore further ones.
 */
const FUNCTIONS: Readonly<Record<Exclude<FormulaFunction, 'if'>, NumberFunction>> = {
  min: (...all) => Math.min(...all),
  max: (...all) => Math.max(...all),
  sum: (...all) => sum(all),
  avg: (...all) => sum(all) / all.length,
  round: (value, digits) => roundHalfAway(value, digits),
  floor: (value) => Math.floor(value),
  ceil: (value) => Math.ceil(value),
  abs: (value) => Math.abs(value),
  sqrt: (value) => finiteOrNull(Math.sqrt(value)),
  pow: (value, power) => (power === undefined ? null : finiteOrNull(value ** power)),
  clamp: (value, low, high, ...more) =>
    low === undefined || high === undefined || more.length ? null : Math.min(Math.max(value, low), high),
};

/**
 * All arguments are evaluated by now, so `if` merely picks one, and a failed value in the other
 * branch does no harm. For the other functions, one argument that is no number makes the whole
 * result null rather than being skipped: sum(1, 'a') isn't 1.
 */
function callFunction(name: FormulaFunction, values: readonly unknown[]): unknown {
  if (name === 'if') return values.length === 3 ? values[isTrue(values[0]) ? 1 : 2] : null;
  const numbers = values.map(numberOf).filter((value) => value !== null);
  const [first, ...rest] = numbers;
  return first === undefined || numbers.length < values.length ? null : FUNCTIONS[name](first, ...rest);
}

type NumberOperator = Exclude<FormulaOperator, '&&' | '||' | '==' | '!='>;

/**
 * Division by zero gives Infinity or NaN, both turned into null. The remainder takes the sign of
 * the left side: -7 % 3 is -1.
 */
const OPERATORS: Readonly<Record<NumberOperator, (left: number, right: number) => unknown>> = {
  '+': (left, right) => finiteOrNull(left + right),
  '-': (left, right) => finiteOrNull(left - right),
  '*': (left, right) => finiteOrNull(left * right),
  '/': (left, right) => finiteOrNull(left / right),
  '%': (left, right) => finiteOrNull(left % right),
  '^': (left, right) => finiteOrNull(left ** right),
  '<': (left, right) => left < right,
  '<=': (left, right) => left <= right,
  '>': (left, right) => left > right,
  '>=': (left, right) => left >= right,
};

/**
 * Compares as numbers if both sides are numbers or booleans, so true == 1. Otherwise type and
 * value must match: '1' isn't 1, while two missing values are the same.
 */
function isSame(left: unknown, right: unknown) {
  const [a, b] = [numberOf(left), numberOf(right)];
  return a === null || b === null ? left === right : a === b;
}

/**
 * Both sides arrive evaluated. The logical operators give a boolean, not one of their operands as
 * in JavaScript.
 */
function applyOperator(operator: FormulaOperator, left: unknown, right: unknown): unknown {
  switch (operator) {
    case '&&':
      return isTrue(left) && isTrue(right);
    case '||':
      return isTrue(left) || isTrue(right);
    case '==':
      return isSame(left, right);
    case '!=':
      return !isSame(left, right);
    default: {
      const [a, b] = [numberOf(left), numberOf(right)];
      return a === null || b === null ? null : OPERATORS[operator](a, b);
    }
  }
}

const CONSTANTS: FormulaScope = { true: true, false: false, pi: Math.PI };

/**
 * Constants come first, so an input called "pi" can't replace the number. Object.hasOwn keeps
 * inherited names such as "constructor" from being found.
 */
function valueOfName(name: string, scope: FormulaScope): unknown {
  if (Object.hasOwn(CONSTANTS, name)) return CONSTANTS[name];
  if (Object.hasOwn(scope, name)) return scope[name] ?? null;
  // Unlike the constants, "e" may also be the name of an input or row.
  return name === 'e' ? Math.E : null;
}

export function evaluateFormula(tree: FormulaTree, scope: FormulaScope): unknown {
  const evaluate = (part: FormulaTree) => evaluateFormula(part, scope);
  switch (tree.kind) {
    case 'num':
    case 'str':
      return tree.value;
    case 'id':
      return valueOfName(tree.name, scope);
    case '?':
      // Only the chosen branch is evaluated.
      return evaluate(isTrue(evaluate(tree.condition)) ? tree.yes : tree.no);
    case 'not':
      return !isTrue(evaluate(tree.operand));
    case 'pos':
      return numberOf(evaluate(tree.operand));
    case 'neg': {
      const value = numberOf(evaluate(tree.operand));
      return value === null ? null : -value;
    }
    case 'call':
      return callFunction(tree.name, tree.values.map(evaluate));
    default: {
      // A long sum is a deep tree of left operands: recursion would overflow the stack.
      const chain = [tree];
      let innermost = tree.left;
      while ('left' in innermost) {
        chain.push(innermost);
        innermost = innermost.left;
      }
      // Goes from the innermost operator outwards. For 1+2+3 the chain holds the outer sum, then
      // 1+2, and `innermost` is 1: the first round gives 3, the second 6. Right operands still
      // recurse.
      return chain.reduceRight(
        (left, part) => applyOperator(part.kind, left, evaluate(part.right)),
        evaluate(innermost),
      );
    }
  }
}

type Row = { readonly id?: string | null; readonly value?: unknown };

/**
 * Text without "=" stays as it is, so '5' remains a string and doesn't count as a number in other
 * formulas.
 */
function cellValue(value: unknown, scope: FormulaScope): unknown {
  if (typeof value !== 'string' || !value.trim().startsWith('=')) return value ?? null;
  try {
    return evaluateFormula(parseFormula(value.trim().slice(1).trim()), scope);
  } catch {
    return null;
  }
}

/** Computes the values of a card's rows. A formula can use the inputs and the rows above it. */
export function computeCardRows(rows: readonly Row[], inputs: FormulaScope): unknown[] {
  // Has no prototype, so that a row may be named "__proto__".
  const scope: Record<string, unknown> = Object.assign(Object.create(null), inputs);
  return rows.map((row) => {
    const value = cellValue(row.value, scope);
    // Must follow the evaluation, so that a formula can use an earlier value of its own id: with x
    // = 2, a row x of "=x*2" stores 4. A row without a result stores null, which hides an input of
    // the same name.
    if (row.id) scope[row.id] = value;
    return value;
  });
}
