import { liveService } from '@test/liveService';
import { restartApp } from '@test/restartApp';
import { SHARED_ITEM_COPY } from './sharedItemCopy';

const service = liveService();
beforeEach(() => service.reset());

/** Anna's, open to anyone. Gives the token of its link. */
async function share(name: string, content: string): Promise<string> {
  const api = `${service.origins().international}/api`;
  const ask = async (path: string, method: string, body: BodyInit, headers = {}) =>
    (await fetch(api + path, { method, body, headers })).json();
  const anna = JSON.stringify({ account: 'anna@example.com', password: 'password1' });
  const { access_token } = await ask('/login-with-password', 'POST', anna);
  const headers = { Authorization: `Bearer ${access_token}` };
  const form = new FormData();
  form.append('files', new Blob([content]), name);
  const { files } = await ask('/knowledge-base/upload', 'POST', form, headers);
  const open = JSON.stringify({ visibility: 'link' });
  const { link_url } = await ask(`/share-access/file/${files[0].file_id}`, 'PUT', open, headers);
  return link_url.split('/').pop();
}

test('an SVG that a stranger shares comes as the server has drawn it', async () => {
  const token = await share('sun.svg', '<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>');
  restartApp();
  const { createShareViewer }: typeof import('./shareViewer') = require('./shareViewer');
  const actions: typeof import('./sharedFileActions') = require('./sharedFileActions');
  const { sniffExtension }: typeof import('@/platform/files/fileSignature') =
    require('@/platform/files/fileSignature');
  const viewer = createShareViewer(token, actions.sharedFileCalls);
  await viewer.load();
  const showFile = jest.fn();
  const surroundings = { copy: SHARED_ITEM_COPY.en, language: 'en', showFile, tellFailure() {} } as const;
  await actions.createSharedFile({ viewer, isInFront: () => true }, () => surroundings).open();
  const [[{ uri, name, kind }]] = showFile.mock.calls;
  expect([name, kind, await sniffExtension(uri)]).toEqual(['sun.svg', 'image', 'png']);
});
