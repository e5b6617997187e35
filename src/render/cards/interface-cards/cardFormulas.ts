import { type FormulaFunction, type FormulaOperator, type FormulaTree, parseFormula } from './parseFormula';

export { parseFormula } from './parseFormula';

/** Values that a formula can use, by name: the user's inputs and the rows above the formula. */
type FormulaScope = Readonly<Record<string, unknown>>;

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

const isTrue = (value: unknown) => (typeof value === 'string' ? value !== '' : Boolean(numberOf(value)));
const finite = (value: number) => (Number.isFinite(value) ? value : null);
const total = (values: readonly number[]) => values.reduce((sum, value) => sum + value, 0);

type NumberFunction = (first: number, ...rest: number[]) => number | null;

const FUNCTIONS: Readonly<Record<Exclude<FormulaFunction, 'if'>, NumberFunction>> = {
  min: (...all) => Math.min(...all),
  max: (...all) => Math.max(...all),
  sum: (...all) => total(all),
  avg: (...all) => total(all) / all.length,
  round: (value, digits) => roundHalfAway(value, digits),
  floor: (value) => Math.floor(value),
  ceil: (value) => Math.ceil(value),
  abs: (value) => Math.abs(value),
  sqrt: (value) => finite(Math.sqrt(value)),
  pow: (value, power) => (power === undefined ? null : finite(value ** power)),
  clamp: (value, low, high, ...more) =>
    low === undefined || high === undefined || more.length ? null : Math.min(Math.max(value, low), high),
};

function call(name: FormulaFunction, values: readonly unknown[]): unknown {
  if (name === 'if') return values.length === 3 ? values[isTrue(values[0]) ? 1 : 2] : null;
  const numbers = values.map(numberOf).filter((value) => value !== null);
  const [first, ...rest] = numbers;
  return first === undefined || numbers.length < values.length ? null : FUNCTIONS[name](first, ...rest);
}

type NumberOperator = Exclude<FormulaOperator, '&&' | '||' | '==' | '!='>;

const OPERATORS: Readonly<Record<NumberOperator, (left: number, right: number) => unknown>> = {
  '+': (left, right) => finite(left + right),
  '-': (left, right) => finite(left - right),
  '*': (left, right) => finite(left * right),
  '/': (left, right) => finite(left / right),
  '%': (left, right) => finite(left % right),
  '^': (left, right) => finite(left ** right),
  '<': (left, right) => left < right,
  '<=': (left, right) => left <= right,
  '>': (left, right) => left > right,
  '>=': (left, right) => left >= right,
};

function isSame(left: unknown, right: unknown) {
  const [a, b] = [numberOf(left), numberOf(right)];
  return a === null || b === null ? left === right : a === b;
}

function combine(operator: FormulaOperator, left: unknown, right: unknown): unknown {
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

function valueOfName(name: string, scope: FormulaScope): unknown {
  if (Object.hasOwn(CONSTANTS, name)) return CONSTANTS[name];
  if (Object.hasOwn(scope, name)) return scope[name] ?? null;
  return name === 'e' ? Math.E : null;
}

export function evaluateFormula(tree: FormulaTree, scope: FormulaScope): unknown {
  const worth = (part: FormulaTree) => evaluateFormula(part, scope);
  switch (tree.kind) {
    case 'num':
    case 'str':
      return tree.value;
    case 'id':
      return valueOfName(tree.name, scope);
    case '?':
      return worth(isTrue(worth(tree.condition)) ? tree.yes : tree.no);
    case 'not':
      return !isTrue(worth(tree.operand));
    case 'pos':
      return numberOf(worth(tree.operand));
    case 'neg': {
      const value = numberOf(worth(tree.operand));
      return value === null ? null : -value;
    }
    case 'call':
      return call(tree.name, tree.values.map(worth));
    default: {
      // A long sum is a deep tree of left operands: recursion would overflow the stack.
      const parts = [tree];
      let first = tree.left;
      while ('left' in first) {
        parts.push(first);
        first = first.left;
      }
      return parts.reduceRight((left, part) => combine(part.kind, left, worth(part.right)), worth(first));
    }
  }
}

type Row = { readonly id?: string | null; readonly value?: unknown };

function computed(value: unknown, scope: FormulaScope): unknown {
  if (typeof value !== 'string' || !value.trim().startsWith('=')) return value ?? null;
  try {
    return evaluateFormula(parseFormula(value.trim().slice(1).trim()), scope);
  } catch {
    return null;
  }
}

export function computeCardRows(rows: readonly Row[], inputs: FormulaScope): unknown[] {
  // Has no prototype, so that a row may be named "__proto__".
  const scope: Record<string, unknown> = Object.assign(Object.create(null), inputs);
  return rows.map((row) => {
    const value = computed(row.value, scope);
    if (row.id) scope[row.id] = value;
    return value;
  });
}
