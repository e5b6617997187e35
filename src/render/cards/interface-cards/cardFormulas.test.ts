/*
 * Checks what formulas give, which ones have no result, and which ones the parser refuses. Most
 * cases run through `computeCardRows` as a card's row would, where a refused formula also ends as
 * null. The parser is therefore called directly where the error itself matters.
 */
import { computeCardRows, evaluateFormula } from './cardFormulas';
import { parseFormula } from './parseFormula';

/**
 * `pi` is there to lose against the constant of that name, and `missing` to equal a name that
 * doesn't exist.
 */
const inputs = { x: 2, word: 'a', on: true, pi: 3, missing: null };
const resultOf = (formula: string) => computeCardRows([{ value: formula }], inputs)[0];

// Powers group from the right, 2^(3^2) = 2^9, and bind tighter than a minus sign before them.
// Comparisons group from the left: 3>2 is true, which counts as 1, and 1>1 is false.
test.each([
  ['=1+2*3', 7],
  [' = (1+2) * 3 ', 9],
  ['=2^3^2', 512],
  ['=-2^2', -4],
  ['=2^-1', 0.5],
  ['=10%3', 1],
  ['=-7%3', -1],
  ['=.5e1 + 1.', 6],
  ['=3>2>1', false],
  ['=x > 1 ? "big" : "small"', 'big'],
  ['=x > 2 ? 1 : x == 2 ? 2 : 3', 2],
  ["=if(word == 'a', word, 1/0)", 'a'],
  ["='1' == 1", false],
  ['=true == 1', true],
  ['=missing == unknown', true],
  ['=!"" && !0 || false', true],
  ['=-true', -1],
  ['=pi > 3.1', true],
  ['=round(e, 2)', 2.72],
  ['=max(2, true, -x)', 2],
  ['=avg(1, 2) + sum(1, 2)', 4.5],
  ['=round(-2.5)', -3],
  ['=round(1.2345, 2.9)', 1.23],
  ['=clamp(5, 0, 3)', 3],
  ['5', '5'],
])('%s is %j', (formula, expected) => {
  expect(resultOf(formula)).toBe(expected);
});

test.each([
  ['=5/0'],
  ['=5%0'],
  ['=1e309+1'],
  ['=word + 1'],
  ['=+word'],
  ['=sum()'],
  ["=sum(1, 'a')"],
  ['=pow(-8, 1/3)'],
  ['=sqrt(-1)'],
  ['=clamp(5, 0)'],
  ['=constructor'],
])('%s has no result', (formula) => {
  expect(resultOf(formula)).toBeNull();
});

const nested = (depth: number) => `${'('.repeat(depth)}1${')'.repeat(depth)}`;
const call = (count: number) => `sum(${Array(count).fill(1).join(',')})`;

// The error must mention "formula", which a stack overflow wouldn't: the two very long inputs have
// to be refused before they exhaust the stack.
test.each([
  [''],
  ['=1'],
  ['a b'],
  ['foo(1)'],
  ['toString()'],
  ['"open'],
  ['1,5'],
  ['１'],
  [call(13)],
  [nested(41)],
  ['-'.repeat(100_000)],
  [`2${'^2'.repeat(100_000)}`],
])('%.20j is no formula', (formula) => {
  expect(() => parseFormula(formula)).toThrow('formula');
});

test('long and nested formulas are accepted up to the limits', () => {
  expect(resultOf(`=${nested(40)}`)).toBe(1);
  expect(resultOf(`=${call(12)}`)).toBe(12);
  expect(evaluateFormula(parseFormula(`0${'+1'.repeat(100_000)}`), {})).toBe(100_000);
});

// The first row turns x from 2 into 4 for the rows below it. The third fails because `late` has no
// value yet at that point.
test("rows can use the inputs and the rows above them, and don't change the inputs", () => {
  const rows = [
    { id: 'x', value: '=x*2' },
    { id: '__proto__', value: 1 },
    { value: '=x+late' },
    { id: 'late', value: '=x' },
  ];
  expect(computeCardRows(rows, inputs)).toEqual([4, 1, null, 4]);
  expect(inputs.x).toBe(2);
});
