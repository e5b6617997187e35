import { captureException } from './crashReports';

jest.mock('@/config', () => ({ config: { crashReportAddress: 'https://reports.example/' } }));

const sent = jest.spyOn(globalThis, 'fetch').mockImplementation(async () => new Response());
const reports = () => sent.mock.calls.map(([, options]) => JSON.parse(String(options?.body)));
beforeEach(() => sent.mockClear());

test('an error object is reported once, a thrown text each time', () => {
  const error = new Error('same');
  for (const thrown of [error, error, new Error('same'), 'text', 'text'])
    captureException(thrown, { where: 'here' });
  expect(reports().map(({ message, tags }) => `${message} ${tags.where}`)).toEqual([
    'same here',
    'same here',
    'text here',
    'text here',
  ]);
});

test('no report holds what signs a person in', () => {
  captureException(
    new Error(
      'GET https://a.example/f?Token=s3cret&page=2#top "Authorization": "bearer s3cret" /b?ticket=s3cret',
    ),
  );
  const [report] = reports();
  expect(JSON.stringify(report)).not.toContain('s3cret');
  expect(report.message).toContain('?Token=[redacted]&page=2#top');
});
