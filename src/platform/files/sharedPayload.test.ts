import { readPayload, withSkippedShare } from './sharedPayload';

test.each([
  ['words', 'text', 'text/plain', 'text'],
  ['https://example.com', 'url', 'text/plain', 'text'],
  ['content://a/b is broken', 'text', 'text/plain', 'text'],
  ['file:///data/app/secret', 'text', 'text/plain', 'text'],
  ['content://files/table', 'text', 'text/csv', 'file'],
  ['content://files/one-of-two', 'text', 'text/plain', 'file'],
  ['content://photos/17', 'image', 'image/jpeg', 'file'],
])('%s, reported as %s of type %s, is read as %s', (value, shareType, mimeType, kind) => {
  expect(readPayload({ value, shareType, mimeType }).kind).toBe(kind);
});

const FILE = { uri: 'content://files/notes', mimeType: 'text/plain' };
const file = { kind: 'file', ...FILE } as const;
const words = { kind: 'text', text: 'Look' } as const;

test.each([
  ['a single text file', [], FILE, '', [file]],
  ['one beside words', [words], FILE, 'Look', [words, file]],
  ['a picture with words below it', [file], FILE, 'Look', [file, words]],
  ['only words', [words], null, 'Look', [words]],
  ['only words, with colours', [], null, 'Look', [words]],
])('%s arrives complete, and only once', (_, payloads, skippedFile, skippedText, expected) =>
  expect(withSkippedShare(payloads, { file: skippedFile, text: skippedText })).toEqual(expected),
);
