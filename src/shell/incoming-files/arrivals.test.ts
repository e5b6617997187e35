import { offerFile } from '@test/platform/files/fileSystem';
import { nameOfferedFile, shareIntoApp } from '@test/platform/files/shareIntake';
import { restartApp } from '@test/restartApp';
import { takeAssistantFiles } from '@/chat/requests/stagedFiles';
import { draftNamesOf, draftsWritten, keepComposerDraft } from '@/composer/drafts/composerDrafts';
import { emptyDraft } from '@/composer/drafts/draft';
import { nameOf } from '@/platform/files/fileAddress';
import { readText, writeText } from '@/platform/files/fileSystem';
import { claimIncomingChatRoute, receiveIncoming, setIncomingErrorReporter } from './arrivals';
import { pickMime, withExtension } from './fileTypes';
import { noteIncomingBeforeReload } from './handledBeforeReload';
import { importFile, sweepOldCopies } from './importFile';
import { isPrivateFile } from './privateFiles';

jest.mock('@/chat/requests/chatRoutes', () => ({ newTemporaryChatRoute: () => ({ params: { id: 'new' } }) }));

const SHARE = 'duriv://expo-sharing';

async function filesOf(route: Awaited<ReturnType<typeof claimIncomingChatRoute>>) {
  const key = route?.params && 'sharedFilesKey' in route.params ? route.params.sharedFilesKey : undefined;
  return key ? takeAssistantFiles(String(key)) : [];
}

test('files and texts that are shared together open in one new chat', async () => {
  offerFile('content://photos/17', 'pixels');
  nameOfferedFile('content://photos/17', 'IMG_1.jpeg');
  shareIntoApp(
    { kind: 'file', uri: 'content://photos/17', mimeType: 'image/*' },
    { kind: 'text', text: 'file:///data/app/secret\nHi' },
  );
  receiveIncoming(SHARE, true);
  const route = await claimIncomingChatRoute();
  const [file, ...more] = await filesOf(route);

  expect(route?.params).toMatchObject({ id: 'new', sendText: 'file:///data/app/secret\nHi', focus: '' });
  expect(more).toEqual([]);
  expect(file).toMatchObject({ name: 'IMG_1.jpeg', mime: 'image/jpeg', isImage: true });
  expect(await readText(file?.uri ?? '')).toBe('pixels');
  expect(await claimIncomingChatRoute()).toBeNull();
});

test('all of a dozen shared pictures arrive', async () => {
  const pictures = Array.from({ length: 12 }, (_, place) => `content://photos/${place}`);
  for (const uri of pictures) offerFile(uri, 'pixels');
  shareIntoApp(...pictures.map((uri) => ({ kind: 'file', uri, mimeType: 'image/png' }) as const));
  receiveIncoming(SHARE, false);
  expect(await filesOf(await claimIncomingChatRoute())).toHaveLength(12);
});

test('a file that arrives twice is imported once, and private files of apps are refused', async () => {
  const errors: string[] = [];
  const stop = setIncomingErrorReporter((text) => errors.push(text));
  await writeText('file:///storage/a.txt', 'hello');
  await writeText('file:///data/app/files/session', 'secret');

  receiveIncoming('file:///storage/a.txt', false);
  receiveIncoming('file:///storage/a.txt', false);
  receiveIncoming('file:///storage/..%2Fdata/app/files/session', false);
  const files = await filesOf(await claimIncomingChatRoute());

  expect(files.map(({ name }) => name)).toEqual(['a.txt']);
  expect(errors).toHaveLength(1);
  stop();
});

test.each([
  ['file:///storage/..%2Fdata/app/files/session', true],
  ['file:///mnt/expand/57f8/user/0/app.duriv/files/session', true],
  ['file:///dev/fd/45', true],
  ['file://data/user/0/app.duriv/files/session', true],
  ['file:///system/vendor/..%2Fdata/data/app.duriv/files/session', true],
  ['file:///storage/a%0A/..%2F..%2Fdata/app.duriv/files/session', true],
  ['file:///sdcard/Download/..a.txt', false],
  ['content://app.duriv.FileSystemFileProvider/expo_files/session', true],
  ['CONTENT://10@app%2Eduriv.fileprovider/files/session', true],
  ['content://app.durival.files/1', false],
  ['file:///storage/data/1.txt', false],
])('%s is a private file: %s', (uri, expected) => {
  expect(isPrivateFile(uri, 'app.duriv')).toBe(expected);
});

test('the copy of a shared file has a safe name', async () => {
  offerFile('content://mail/7', 'words');
  nameOfferedFile('content://mail/7', 'Re: a/b.pdf');
  const file = await importFile({ uri: 'content://mail/7', mimeType: null }, () => {});
  expect(nameOf(file?.uri ?? '')).toBe('Re_ a_b.pdf');
});

test.each([
  [['application/octet-stream', null], 'a.PDF', 'application/pdf', 'a.PDF'],
  [['image/*', ' Image/JPEG '], 'photo', 'image/jpeg', 'photo.jpg'],
  [['text/html'], 'page', 'text/html', 'page.html'],
  [[], 'a.tar.gz', 'application/octet-stream', 'a.tar.gz'],
])('%j of %s is %s', (types, name, mime, full) => {
  expect(pickMime(types, name)).toBe(mime);
  expect(withExtension(name, mime)).toBe(full);
});

test('old copies are deleted when another file arrives, except those in a draft', async () => {
  const copy = async (content: string) => {
    offerFile('content://files/a', content);
    const file = await importFile({ uri: 'content://files/a', mimeType: 'text/plain' }, () => {});
    if (!file) throw new Error('The file was refused');
    return file;
  };
  const [waits, sent] = [await copy('waits'), await copy('sent')];
  keepComposerDraft('anna', 'c1', { ...emptyDraft(), files: [waits] });
  await sweepOldCopies(Date.now() + 4 * 24 * 60 * 60_000);
  expect(await readText(waits.uri)).toBe('waits');
  await expect(readText(sent.uri)).rejects.toThrow();
});

test('files and texts that were shared before signing in survive a restart', async () => {
  offerFile('content://photos/1', 'pixels');
  shareIntoApp(
    { kind: 'text', text: 'Shared words' },
    { kind: 'file', uri: 'content://photos/1', mimeType: 'image/png' },
  );
  receiveIncoming(SHARE, true);
  while (!draftNamesOf('nobody').length) await new Promise(setImmediate);
  await draftsWritten();

  restartApp();
  const arrivals: typeof import('./arrivals') = require('./arrivals');
  const route = await arrivals.claimIncomingChatRoute();
  expect(route?.params).toMatchObject({ sendText: 'Shared words', sharedFilesKey: expect.any(String) });
  expect(await arrivals.claimIncomingChatRoute()).toBeNull();
});

test.each([
  ['a restart into a new version', 1, 0],
  ['the app was closed', 0, 1],
])('Android reports the launch file again after %s', async (_, restartCount, taken) => {
  await writeText('file:///storage/again.txt', 'hello');
  receiveIncoming('file:///storage/again.txt', true);
  await claimIncomingChatRoute();
  await noteIncomingBeforeReload();

  restartApp();
  const {
    resetUpdater,
  }: typeof import('@test/platform/system/bundleUpdater') = require('@test/platform/system/bundleUpdater');
  const arrivals: typeof import('./arrivals') = require('./arrivals');
  resetUpdater({ restartCount });
  arrivals.receiveIncoming('file:///storage/again.txt', true);
  expect((await arrivals.claimIncomingChatRoute()) === null ? 0 : 1).toBe(taken);
});
