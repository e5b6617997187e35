const FUNCTIONS = [
  'if',
  'min',
  'max',
  'sum',
  'avg',
  'round',
  'floor',
  'ceil',
  'abs',
  'sqrt',
  'pow',
  'clamp',
] as const;

/** From the lowest precedence to the highest; "^" binds tighter than all of these. */
const BINARY_OPERATORS = [
  ['||'],
  ['&&'],
  ['==', '!=', '<', '<=', '>', '>='],
  ['+', '-'],
  ['*', '/', '%'],
] as const;

const PREFIX_OPERATORS = { '-': 'neg', '+': 'pos', '!': 'not' } as const;

export type FormulaFunction = (typeof FUNCTIONS)[number];
export type FormulaOperator = (typeof BINARY_OPERATORS)[number][number] | '^';

export type FormulaTree =
  | { kind: 'num'; value: number }
  | { kind: 'str'; value: string }
  | { kind: 'id'; name: string }
  | { kind: 'call'; name: FormulaFunction; values: readonly FormulaTree[] }
  | { kind: '?'; condition: FormulaTree; yes: FormulaTree; no: FormulaTree }
  | { kind: (typeof PREFIX_OPERATORS)[keyof typeof PREFIX_OPERATORS]; operand: FormulaTree }
  | { kind: FormulaOperator; left: FormulaTree; right: FormulaTree };

const MAX_ARGUMENTS = 12;
const MAX_NESTING = 40;
/** Limit for chains such as "--x" and "2^2^2", which could overflow the stack. */
const MAX_CHAIN_LENGTH = 400;

const TOKEN =
  /\s*(?:(\d+(?:\.\d*)?(?:e[+-]?\d+)?|\.\d+(?:e[+-]?\d+)?)|("[^"]*"|'[^']*')|([a-z_]\w*)|([<>=!]=|&&|\|\||[-+*/%^()<>!?:,]))/iy;

type Token = { type: 'number' | 'text' | 'name' | 'sign'; text: string };

const invalidFormula = () => new Error('formula');

function tokensOf(formula: string): Token[] {
  const text = formula.trimEnd();
  const tokens: Token[] = [];
  TOKEN.lastIndex = 0;
  while (TOKEN.lastIndex < text.length) {
    const match = TOKEN.exec(text);
    if (!match) throw invalidFormula();
    const [, number, quoted, name, sign] = match;
    if (number !== undefined) tokens.push({ type: 'number', text: number });
    else if (quoted !== undefined) tokens.push({ type: 'text', text: quoted.slice(1, -1) });
    else if (name !== undefined) tokens.push({ type: 'name', text: name });
    else if (sign !== undefined) tokens.push({ type: 'sign', text: sign });
  }
  return tokens;
}

/** Parses "price * (1 - deposit)" by recursive descent. Throws if the formula is invalid. */
export function parseFormula(formula: string): FormulaTree {
  const tokens = tokensOf(formula);
  let position = 0;

  const acceptSign = <Sign extends string>(...signs: readonly Sign[]): Sign | undefined => {
    const token = tokens[position];
    const sign = token?.type === 'sign' ? signs.find((one) => one === token.text) : undefined;
    if (sign) position += 1;
    return sign;
  };
  const expectSign = (sign: string) => {
    if (!acceptSign(sign)) throw invalidFormula();
  };

  function readConditional(depth: number): FormulaTree {
    if (depth > MAX_NESTING) throw invalidFormula();
    const condition = readBinary(0, depth);
    if (!acceptSign('?')) return condition;
    const yes = readConditional(depth + 1);
    expectSign(':');
    return { kind: '?', condition, yes, no: readConditional(depth + 1) };
  }

  function readBinary(precedence: number, depth: number): FormulaTree {
    const signs = BINARY_OPERATORS[precedence];
    if (!signs) return readPrefixed(depth);
    let left = readBinary(precedence + 1, depth);
    for (let kind = acceptSign(...signs); kind; kind = acceptSign(...signs)) {
      left = { kind, left, right: readBinary(precedence + 1, depth + 1) };
    }
    return left;
  }

  function readPrefixed(depth: number): FormulaTree {
    if (depth > MAX_CHAIN_LENGTH) throw invalidFormula();
    const sign = acceptSign('-', '+', '!');
    if (sign) return { kind: PREFIX_OPERATORS[sign], operand: readPrefixed(depth + 1) };
    const left = readPrimary(depth);
    return acceptSign('^') ? { kind: '^', left, right: readPrefixed(depth + 1) } : left;
  }

  function readPrimary(depth: number): FormulaTree {
    if (acceptSign('(')) {
      const inner = readConditional(depth + 1);
      expectSign(')');
      return inner;
    }
    const token = tokens[position];
    if (!token || token.type === 'sign') throw invalidFormula();
    position += 1;
    if (token.type === 'number') return { kind: 'num', value: Number(token.text) };
    if (token.type === 'text') return { kind: 'str', value: token.text };
    return acceptSign('(') ? readCall(token.text, depth) : { kind: 'id', name: token.text };
  }

  function readCall(text: string, depth: number): FormulaTree {
    const name = FUNCTIONS.find((known) => known === text);
    if (!name) throw invalidFormula();
    const values: FormulaTree[] = [];
    if (acceptSign(')')) return { kind: 'call', name, values };
    do values.push(readConditional(depth + 1));
    while (acceptSign(','));
    expectSign(')');
    if (values.length > MAX_ARGUMENTS) throw invalidFormula();
    return { kind: 'call', name, values };
  }

  const tree = readConditional(0);
  if (position < tokens.length) throw invalidFormula();
  return tree;
}
