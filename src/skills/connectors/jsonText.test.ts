import { jsonPieces, jsonText } from './jsonText';

const cycle: Record<string, unknown> = {};
cycle.self = cycle;

test.each([
  ['a string unchanged', 'id 7', 'id 7'],
  ['other values as indented JSON', [1, { a: null }], '[\n  1,\n  {\n    "a": null\n  }\n]'],
  ['a circular object', cycle, '[object Object]'],
])('formats %s', (_, value, expected) => {
  expect(jsonText(value)).toBe(expected);
});

test.each([
  ['{"a": "1\\"", "b" : -1.5e3}', ['key "a"', 'string "1\\""', 'key "b"', 'number -1.5e3']],
  ['[true, null, "true"]', ['word true', 'word null', 'string "true"']],
  ['"cut 12 true', ['number 12', 'word true']],
])('colours of %s', (text, expected) => {
  const pieces = jsonPieces(text);
  expect(pieces.map((piece) => piece.text).join('')).toBe(text);
  expect(pieces.flatMap(({ tone, text }) => (tone === 'plain' ? [] : `${tone} ${text}`))).toEqual(expected);
});
