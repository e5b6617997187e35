import { readPayload } from './sharedPayload';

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
