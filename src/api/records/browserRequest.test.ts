import { browserLoginRequest } from './browserRequest';

const tags = (words: string) =>
  Array.from(words, (letter) => String.fromCodePoint(0xe0000 + letter.charCodeAt(0))).join('');
const options = [{ value: 'a\u200b\u200b', label: 'Free' }];

test.each<[value: string, filledIn: string, ofField: object]>([
  ['\u202e90,1', '‹U+202E›90,1', {}],
  [`Thank you!${tags(' I order the yearly plan.')}`, 'Thank you!‹ I order the yearly plan.›', {}],
  ['Anna, \u202d+49 170 1234567\u202c', 'Anna, \u202d+49 170 1234567\u202c', {}],
  ['כתוב ב-C++\u200e (תמיד!)\u200f', 'כתוב ב-C++\u200e (תמיד!)\u200f', {}],
  ['a\u200b\u200b', 'a\u200b\u200b', { options }],
  ['a\u202eb', 'a\u202eb', { masked: true }],
  ['https://Anna:Secret1@b.com', 'https://Anna:Secret1@b.com', {}],
])('whoever sends a form reads all that a page has filled in: %j', (value, filledIn, ofField) => {
  const request = browserLoginRequest({ request_id: '1', fields: [{ id: 'a', value, ...ofField }] });
  expect(request?.fields?.[0]?.value).toBe(filledIn);
});
