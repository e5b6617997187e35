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
const BINARY = [['||'], ['&&'], ['==', '!=', '<', '<=', '>', '>='], ['+', '-'], ['*', '/', '%']] as const;

const PREFIX = { '-': 'neg', '+': 'pos', '!': 'not' } as const;

export type FormulaFunction = (typeof FUNCTIONS)[number];
export type FormulaOperator = (typeof BINARY)[number][number] | '^';

export type FormulaTree =
  | { kind: 'num'; value: number }
  | { kind: 'str'; value: string }
  | { kind: 'id'; name: string }
  | { kind: 'call'; name: FormulaFunction; values: readonly FormulaTree[] }
  | { kind: '?'; condition: FormulaTree; yes: FormulaTree; no: FormulaTree }
  | { kind: (typeof PREFIX)[keyof typeof PREFIX]; operand: FormulaTree }
  | { kind: FormulaOperator; left: FormulaTree; right: FormulaTree };

const MOST_VALUES = 12;
const DEEPEST = 40;
/** Limit for chains such as "--x" and "2^2^2", which could overflow the stack. */
const DEEPEST_CHAIN = 400;

const TOKEN =
  /\s*(?:(\d+(?:\.\d*)?(?:e[+-]?\d+)?|\.\d+(?:e[+-]?\d+)?)|("[^"]*"|'[^']*')|([a-z_]\w*)|([<>=!]=|&&|\|\||[-+*/%^()<>!?:,]))/iy;

type Token = { type: 'number' | 'text' | 'name' | 'sign'; text: string };

const fault = () => new Error('formula');

function tokensOf(formula: string): Token[] {
  const text = formula.trimEnd();
  const tokens: Token[] = [];
  TOKEN.lastIndex = 0;
  while (TOKEN.lastIndex < text.length) {
    const match = TOKEN.exec(text);
    if (!match) throw fault();
    const [, number, quoted, name, sign] = match;
    if (number !== undefined) tokens.push({ type: 'number', text: number });
    else if (quoted !== undefined) tokens.push({ type: 'text', text: quoted.slice(1, -1) });
    else if (name !== undefined) tokens.push({ type: 'name', text: name });
    else if (sign !== undefined) tokens.push({ type: 'sign', text: sign });
  }
  return tokens;
}

export function parseFormula(formula: string): FormulaTree {
  const tokens = tokensOf(formula);
  let at = 0;

  const take = <Sign extends string>(...signs: readonly Sign[]): Sign | undefined => {
    const token = tokens[at];
    const sign = token?.type === 'sign' ? signs.find((one) => one === token.text) : undefined;
    if (sign) at += 1;
    return sign;
  };
  const need = (sign: string) => {
    if (!take(sign)) throw fault();
  };

  function conditional(level: number): FormulaTree {
    if (level > DEEPEST) throw fault();
    const condition = binary(0, level);
    if (!take('?')) return condition;
    const yes = conditional(level + 1);
    need(':');
    return { kind: '?', condition, yes, no: conditional(level + 1) };
  }

  function binary(tier: number, level: number): FormulaTree {
    const signs = BINARY[tier];
    if (!signs) return prefixed(level);
    let left = binary(tier + 1, level);
    for (let kind = take(...signs); kind; kind = take(...signs)) {
      left = { kind, left, right: binary(tier + 1, level + 1) };
    }
    return left;
  }

  function prefixed(level: number): FormulaTree {
    if (level > DEEPEST_CHAIN) throw fault();
    const sign = take('-', '+', '!');
    if (sign) return { kind: PREFIX[sign], operand: prefixed(level + 1) };
    const left = primary(level);
    return take('^') ? { kind: '^', left, right: prefixed(level + 1) } : left;
  }

  function primary(level: number): FormulaTree {
    if (take('(')) {
      const inner = conditional(level + 1);
      need(')');
      return inner;
    }
    const token = tokens[at];
    if (!token || token.type === 'sign') throw fault();
    at += 1;
    if (token.type === 'number') return { kind: 'num', value: Number(token.text) };
    if (token.type === 'text') return { kind: 'str', value: token.text };
    return take('(') ? call(token.text, level) : { kind: 'id', name: token.text };
  }

  function call(text: string, level: number): FormulaTree {
    const name = FUNCTIONS.find((known) => known === text);
    if (!name) throw fault();
    const values: FormulaTree[] = [];
    if (take(')')) return { kind: 'call', name, values };
    do values.push(conditional(level + 1));
    while (take(','));
    need(')');
    if (values.length > MOST_VALUES) throw fault();
    return { kind: 'call', name, values };
  }

  const tree = conditional(0);
  if (at < tokens.length) throw fault();
  return tree;
}
