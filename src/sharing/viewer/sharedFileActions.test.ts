/*
 * Follows a shared file from upload to display. Each case uploads a file to the test service with
 * plain requests, shares it by link, restarts the app and opens the link with the real viewer and
 * file actions. The first bytes of the shown file tell whether it is a converted picture or the
 * original.
 */
import { liveService } from '@test/liveService';
import { restartApp } from '@test/restartApp';
import { SHARED_ITEM_COPY } from './sharedItemCopy';

const service = liveService();
beforeEach(() => service.reset());

/**
 * Returns the token, which is the last part of the link: a link that ends in "/abc" gives "abc".
 */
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

/**
 * `size` goes straight into the tag, so it needs a space in front. With "" the drawing has no
 * width or height, which is the case that can't be converted.
 */
const drawing = (size: string) => `<svg xmlns="http://www.w3.org/2000/svg"${size}/>`;

// The last column is how the shown file must begin; undefined means that no file may be shown.
test.each([
  ['sun.svg', 'as a picture that the server has made', drawing(' width="9" height="9"'), '\x89PNG'],
  ['locked.pdf', 'as the original file if the server can’t open it', '%PDF-1.7', '%PDF'],
  ['knot.svg', 'not at all if the server can’t convert it', drawing(''), undefined],
])('%s from somebody else opens %s', async (name, _, content, start) => {
  const token = await share(name, content);
  restartApp();
  // Required here and not imported above, so that the modules are loaded after the restart. The
  // `typeof import` parts are only types and load nothing.
  const { createShareViewer }: typeof import('./shareViewer') = require('./shareViewer');
  const actions: typeof import('./sharedFileActions') = require('./sharedFileActions');
  const { readStart }: typeof import('@/platform/files/fileSystem') = require('@/platform/files/fileSystem');
  const viewer = createShareViewer(token, actions.sharedFileRequests);
  // Must finish first, because `open` does nothing until the view is 'shown'.
  await viewer.load();
  const showFile = jest.fn();
  const surroundings = { copy: SHARED_ITEM_COPY.en, language: 'en', showFile, showFailure() {} } as const;
  await actions.createSharedFile({ viewer, isInFront: () => true }, () => surroundings).open();
  const shown = showFile.mock.calls[0]?.[0];
  // Latin-1 turns each byte into one character, so the byte 0x89 can be compared with '\x89'. As
  // UTF-8 it would be invalid and get replaced.
  expect(shown && Buffer.from(await readStart(shown.uri, 4)).toString('latin1')).toBe(start);
});
