/*
 * Checks through a fake `fetch` what would be sent: how often a thrown value is reported, and that
 * secrets are cut out while the text around them stays.
 */
import { captureException, startCrashReports } from './crashReports';

jest.mock('@/config', () => ({ config: { crashReportAddress: 'https://reports.example/' } }));

const sent = jest.spyOn(globalThis, 'fetch').mockImplementation(async () => new Response());
const reports = () => sent.mock.calls.map(([, options]) => JSON.parse(String(options?.body)));
// `captureException` does nothing until this has set the address.
beforeAll(startCrashReports);
beforeEach(() => sent.mockClear());

test('an error object is reported once, a thrown text every time', () => {
  const error = new Error('same');
  // The second `error` is the same object and is skipped. The next one has an equal message but is
  // another object, so it counts; texts have no identity to remember.
  for (const thrown of [error, error, new Error('same'), 'text', 'text'])
    captureException(thrown, { where: 'here' });
  expect(reports().map(({ message, tags }) => `${message} ${tags.where}`)).toEqual([
    'same here',
    'same here',
    'text here',
    'text here',
  ]);
});

test.each([
  ['an address', 'GET https://a.example/f?Token=s3cret&page=2#top', '?Token=[redacted]&page=2#top'],
  ['a header', '"Authorization": "bearer s3cret", more', ', more'],
  ['a record', '{"refresh_token":"s3cret","id":5}', ',"id":5}'],
  ['a token alone', 'Refused: eyJhbGciOi.s3cret.s3cret', 'Refused: [redacted]'],
  ['words', 'Unexpected token < in JSON', 'Unexpected token < in JSON'],
])('reports contain no secrets: %s', (_, message, kept) => {
  captureException(new Error(message));
  const [report] = reports();
  // The whole report is searched, because the stack repeats the message.
  expect(JSON.stringify(report)).not.toContain('s3cret');
  expect(report.message).toContain(kept);
});
