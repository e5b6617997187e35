import { indentedJson } from './indentJson';
import { writtenMember } from './writtenJson';

test.each([
  ['{"ok":true,"data":{"id":7301234567890123456},"z":1}', '{"id":7301234567890123456}'],
  ['{"a":{"data":1},"b":"data","data": [1, {"data":2}] }', '[1, {"data":2}]'],
  ['{"data":12345678901234567890}', '12345678901234567890'],
  ['{"data":{}}', '{}'],
  ['{"a":1}', undefined],
  ['["data"]', undefined],
])('data of %s', (json, expected) => {
  expect(writtenMember(json, 'data')?.source).toBe(expected);
});

test('the beginning of a long answer is indented like the whole of it', () => {
  const json = JSON.stringify({
    items: Array.from({ length: 999 }, (_, id) => ({ id, tags: [], of: null })),
  });
  const whole = indentedJson(json);
  expect(whole).toBe(JSON.stringify(JSON.parse(json), null, 2));
  expect(indentedJson(json, 500).slice(0, 500)).toBe(whole.slice(0, 500));
});
