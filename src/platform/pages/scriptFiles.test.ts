/*
 * Runs withLedFiles over a page of script tags while each fetch fails, and tells by the addresses
 * asked for which files it would have read.
 */
import { withLedFiles } from './scriptFiles';

const FOLDER = 'https://ours.example/apps/view/mine/';

test('of the scripts of a page, only those in its own folder are read for it', async () => {
  const asked = jest.spyOn(global, 'fetch').mockRejectedValue(new Error('offline'));
  const names = [
    'quiz.js',
    'parts/a b.js?next=%2Fhome',
    '../other/x.js',
    '..%2fother/x.js',
    '..%5Cother/x.js',
    '%252e%252e%252Fother/x.js',
    'https://else.example/x.js',
  ];
  const page = names.map((name) => `<script src="${name.replace(' ', '%20')}"></script>`).join('');
  const { signal } = new AbortController();
  expect(await withLedFiles(page, { address: `${FOLDER}index.html`, folder: FOLDER, signal })).toBe(page);
  // The encoded slash in `?next=%2Fhome` does no harm: only the path is searched for hidden ways.
  expect(asked.mock.calls.map(([address]) => address)).toEqual([
    `${FOLDER}quiz.js`,
    `${FOLDER}parts/a%20b.js?next=%2Fhome`,
  ]);
});
