import { readPayload, withStream } from './sharedPayload';

test.each([
  ['words', 'text', 'text/plain', 'text'],
  ['https://example.com', 'url', 'text/plain', 'text'],
  ['content://a/b is broken', 'text', 'text/plain', 'text'],
  ['file:///data/app/secret', 'text', 'text/plain', 'text'],
  ['content://files/table', 'text', 'text/csv', 'file'],
  ['content://files/one-of-two', 'text', 'text/plain', 'file'],
  ['content://photos/17', 'image', 'image/jpeg', 'file'],
])('%s, reported as %s of type %s, is a %s', (value, shareType, mimeType, kind) => {
  expect(readPayload({ value, shareType, mimeType }).kind).toBe(kind);
});

test('a text file that only its stream tells of is taken, also beside words; other files are there already', () => {
  const stream = { uri: 'content://files/notes', mimeType: 'text/plain' };
  const note = { kind: 'file', ...stream } as const;
  const words = { kind: 'text', text: 'Look' } as const;
  expect(withStream([], stream)).toEqual([note]);
  expect(withStream([words], stream)).toEqual([words, note]);
  expect(withStream([note], stream)).toEqual([note]);
  expect(withStream([words], null)).toEqual([words]);
});
