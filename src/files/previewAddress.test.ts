import { apiRoot } from '@/api/origins/apiOrigins';
import { isFileEndpoint, originalFileUrl, ownedPreviewPlan, previewModeUrl } from './previewAddress';

const API = apiRoot();

test.each([
  ['/knowledge-base/download?file_id=7', true],
  ['/knowledge-base/shared/t0k/preview', true],
  ['/sandbox/c1/files/download?path=a.pdf', true],
  ['/rooms/r1/attachments/a1', true],
  ['/computer/files/home/a.txt', true],
  ['/knowledge-base/delete?path=/knowledge-base/preview', false],
  ['/rooms/r1/attachments', false],
])('previews are made of %s: %s', (path, expected) => {
  expect(isFileEndpoint(API + path)).toBe(expected);
});

test("a preview address keeps the file's other parameters", () => {
  const address = `${API}/knowledge-base/download?file_id=7&as=slides&page=2&rev=3`;
  expect(previewModeUrl(address, 'text')).toBe(`${API}/knowledge-base/preview?file_id=7&rev=3&as=text`);
  expect(previewModeUrl(address, 'slide', { page: 0, w: null, h: '' })).toBe(
    `${API}/knowledge-base/preview?file_id=7&rev=3&as=slide&page=0`,
  );
  expect(previewModeUrl('no address', 'text')).toBe('no address');
});

test.each([
  ['the newest', null, ''],
  ['another one', 5, '&rev=5'],
  ['the viewed one', undefined, '&rev=2'],
])('a file is fetched in the version that is asked for: %s', (_, revision, expected) => {
  const download = `${API}/knowledge-base/download?file_id=7`;
  const viewed = `${API}/knowledge-base/preview?file_id=7&as=slides&rev=2&_cache_v=v&conversation_id=c`;
  expect(originalFileUrl(download, viewed, revision)).toBe(
    `${download}&_cache_v=v&conversation_id=c${expected}`,
  );
});

test.each([
  ['part.STEP', 'text/plain', 'model', 'as=model-v2'],
  ['table.csv', 'text/plain', 'spreadsheet', 'as=spreadsheet-html-v9&lang=pt-BR'],
  ['scan', 'application/pdf; x=1', 'slides', 'as=slides'],
  ['shopping.note', undefined, 'markdown', 'as=text'],
  ['data.json', undefined, 'text', 'as=text'],
])('%s of type %s gets a preview: %s', (name, mime, kind, query) => {
  const uri = `${API}/rooms/r/attachments/a`;
  expect(ownedPreviewPlan({ name, mime, uri }, 'pt-BR')).toEqual({ kind, uri: `${uri}?${query}` });
});

test.each([
  ['a page', { name: 'index.bin', mime: 'text/html', uri: `${API}/rooms/r/attachments/a` }],
  ['slides that the server can’t read', { name: 'talk.key', uri: `${API}/rooms/r/attachments/a` }],
  ['a file of another site', { name: 'a.pdf', uri: 'https://else.example/a.pdf' }],
  [
    'a page that passes for one of ours',
    { name: 'a.csv', uri: 'https://else.example/api/rooms/r/attachments/a' },
  ],
  ['a page of anybody below ours', { name: 'a.csv', uri: `${API}/apps/view/5/rooms/r/attachments/a` }],
  ['one behind escaped dots', { name: 'a.csv', uri: `${API}/rooms/r/attachments/..%2F..%2Fapps` }],
])('no preview for %s', (_, file) => {
  expect(ownedPreviewPlan(file, 'en')).toBeNull();
});
