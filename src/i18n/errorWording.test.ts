import { modelErrorKind, notSavedMessage, sanitizeErrorText, userErrorMessage } from './errorWording';

const SESSION = 'Your session expired. Please sign in again.';
const NETWORK = 'Connection interrupted. Please try again.';
const SERVICE = 'Service unavailable. Please try again.';
const UNKNOWN = 'Something went wrong. Please try again.';

test.each<[unknown, string]>([
  [{ status: 0, message: 'Request timed out' }, NETWORK],
  [{ status: 503, message: 'connection reset' }, NETWORK],
  [{ status: 500, message: 'Session expired' }, SESSION],
  [{ status: 500, message: 'Oops' }, SERVICE],
  ['Not authenticated', SESSION],
  [{ status: 402, responseBody: { detail: { code: 'insufficient_balance' } } }, 'Not enough credits.'],
  [{ status: 413, message: 'storage_quota' }, 'Storage is full'],
  [{ status: 404, code: 7, error_code: 'ACCESS_DENIED' }, 'This content is no longer available.'],
  [{ status: 422, message: 'Pick another name' }, UNKNOWN],
  [null, UNKNOWN],
  [42, UNKNOWN],
])('%j is worded as %j', (failure, sentence) => {
  expect(userErrorMessage(failure)).toBe(sentence);
});

test('a failed change of something that was deleted says so', () => {
  const sentences = [404, 500].map((status) => notSavedMessage({ status }));
  expect(sentences).toEqual(['This content is no longer available.', 'Failed to save']);
});

test.each<[string, unknown, string]>([
  ['a plain sentence of the server', { status: 422, message: ' Pick another name ' }, 'Pick another name'],
  ['a number that is no status', 'Room 4B is taken', 'Room 4B is taken'],
  ['a status', 'Upstream said 502', UNKNOWN],
  ['a page', { status: 500, message: '<!DOCTYPE html><title>Oops' }, SERVICE],
  ['a stack', 'Oops\n    at send', UNKNOWN],
  ['a source line', 'Oops in app/send_mail.py:12', UNKNOWN],
  ['a bare code', { status: 400, message: 'quota_exceeded' }, UNKNOWN],
  ['a body', 'Got { "detail": 1 }', UNKNOWN],
  ['a long text', 'Hello '.repeat(40), UNKNOWN],
  [
    'an attachment',
    { message: 'No xyz files', code: 'ATTACHMENT_UNREADABLE' },
    'The attachment could not be read. Check the file and upload it again.',
  ],
])('%s is shown as %j', (_, failure, sentence) => {
  expect(sanitizeErrorText(failure)).toBe(sentence);
});

test('the kind of a failed reply is stored with it and worded from its code later', () => {
  expect(modelErrorKind({ error_code: 'model_busy' })).toBe('model_busy');
  expect(modelErrorKind({ code: 'OTHER' })).toBeNull();
  expect(userErrorMessage({ code: 'ATTACHMENT_UNSUPPORTED' })).toContain('not supported');
});
