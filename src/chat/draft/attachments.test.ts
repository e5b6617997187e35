import { until } from '@test/accountClient';
import { type ChatClient, startChatClient } from '@test/chatClient';
import { fastTime } from '@test/fastTime';
import { liveService } from '@test/liveService';
import { offerFile } from '@test/platform/files/fileSystem';
import type { PickedFile } from '@/files/pickedFile';
import { pause } from '@/lib/pause';

fastTime();
const service = liveService();
let app: ChatClient;
let chat: ReturnType<ChatClient['open']>;

beforeEach(async () => {
  await service.dev('speed', { characters_per_second: 20_000 });
  app = await startChatClient(service.origins().international);
  chat = app.open('new', { temp: '1' });
  await until(() => chat.createdHere.get());
});
afterEach(() => {
  chat.close();
  app.leave();
});

let picks = 0;
function pick(name: string, more: Partial<PickedFile> = {}): PickedFile {
  picks += 1;
  const uri = `content://picker/${picks}`;
  offerFile(uri, `content of ${name}`);
  return { uri, name, mime: 'text/plain', size: 20, isImage: false, ...more };
}

const sent = () => chat.chatRows.get().find(({ role }) => role === 'user');

test('files go up while the message is written, and stand in it in their order, without a token', async () => {
  const files = [
    pick('clip.mp4', { mime: 'video/mp4', isVideo: true }),
    pick('take.m4a', { mime: 'audio/mp4', isAudio: true, durationSec: 3 }),
    pick('notes.txt'),
    pick('photo.png', { mime: 'image/png', isImage: true }),
  ];
  app.addPicked(chat, files);
  app.write(chat, { text: 'Look' });
  expect(await app.send(chat)).toBe(false);
  await until(() => sent()?.persisted);
  expect(chat.draft.get().files).toEqual([]);
  expect(chat.uploads.get().size).toBe(0);
  const blocks = sent()?.attachments ?? [];
  expect(blocks.map(({ type, name }) => `${type} ${name}`)).toEqual([
    'image photo.jpg',
    'attachment notes.txt',
    'audio take.m4a',
    'video clip.mp4',
  ]);
  expect(JSON.stringify(blocks)).not.toMatch(/token=|picker/);
});

test('files that are picked in an incognito chat go up into a conversation that is one', async () => {
  const { toggleIncognito }: typeof import('@/chat/conversation/incognitoChat') =
    require('@/chat/conversation/incognitoChat');
  const ordinary = chat.conversationId.get();
  toggleIncognito(chat);
  const file = pick('secret.txt');
  app.addPicked(chat, [file]);
  await until(() => chat.uploads.get().get(file.uri)?.status === 'done');
  expect((await app.api.getConversation(chat.conversationId.get()))?.incognito).toBe(true);
  await until(async () => (await app.api.getConversation(ordinary)) === null);

  toggleIncognito(chat);
  await until(() => chat.uploads.get().get(file.uri)?.status === 'done');
  expect((await app.api.getConversation(chat.conversationId.get()))?.incognito).toBe(false);
  // The next new chat would start with these files.
  app.write(chat, { files: [] });
});

async function sendWhileCopying(files: readonly PickedFile[]) {
  let copied = () => {};
  const copying = new Promise<void>((resolve) => {
    copied = resolve;
  });
  void app.countArrivingFile(
    chat,
    copying.then(() => app.addPicked(chat, files)),
  );
  app.write(chat, { text: 'Look' });
  expect(await app.send(chat)).toBe(false);
  await pause(5000);
  expect(chat.draft.get().text).toBe('Look');
  copied();
}

test('a message waits for files that the device still copies', async () => {
  await sendWhileCopying([pick('notes.txt')]);
  await until(() => sent()?.persisted);
  expect(sent()?.attachments).toHaveLength(1);
});

test('without a network, too', async () => {
  app.setDefinitelyOffline(true);
  await sendWhileCopying([pick('notes.txt')]);
  const waiting = () => app.chatOutbox(chat).state.get().items;
  await until(() => waiting().length > 0);
  expect(waiting()[0]?.files).toHaveLength(1);
  app.setDefinitelyOffline(false);
  await until(() => sent()?.persisted);
});

test('a message stays in the composer when a file of it is refused', async () => {
  await sendWhileCopying([pick('film.mp4', { size: 200 * 1024 * 1024 + 1 })]);
  await pause(5000);
  expect(chat.draft.get().text).toBe('Look');
  expect(chat.sendWaitsFor.get()).toBeNull();
});

test('a picker that never answers keeps no message back for good', async () => {
  void app.countArrivingFile(chat, new Promise(() => {}));
  app.write(chat, { text: 'Hello' });
  expect(await app.send(chat)).toBe(false);
  await until(() => sent()?.persisted);
});

test('a message whose file can not be stored is in the composer again, whole', async () => {
  app.write(chat, { text: 'Look' });
  await service.fail({ path: '/sandbox/*/files/upload', status: 400, times: 2 });
  app.addPicked(chat, [pick('notes.txt')]);
  await until(() => [...chat.uploads.get().values()].some(({ status }) => status === 'failed'));
  expect(await app.send(chat)).toBe(false);
  expect(chat.draft.get().text).toBe('Look');
  expect(chat.draft.get().files).toHaveLength(1);
  expect(chat.chatRows.get()).toEqual([]);
  expect(chat.run.get().isLive).toBe(false);
  expect(app.chatOutbox(chat).state.get().items).toEqual([]);
  await until(() => !app.isUploading(chat));
});

test('a file that is removed goes up no further, and makes room for the next', async () => {
  const large = pick('large.bin', { size: 150 * 1024 * 1024 });
  app.addPicked(chat, [large, pick('small.txt')]);
  const small = chat.draft.get().files.at(-1);
  if (!small) throw new Error('Nothing was picked');
  app.write(chat, { files: [small] });
  app.takeBackUpload(chat, large);
  await until(() => !app.isUploading(chat));
  const goneUp = [...chat.uploads.get().keys()];
  expect(goneUp).toContain(small.uri);
  expect(goneUp).not.toContain(large.uri);
});

test('a file above 200 MB is refused at once, not a picture: that is made smaller', () => {
  const size = 200 * 1024 * 1024 + 1;
  app.write(chat, { files: [] });
  app.addPicked(chat, [pick('film.mp4', { size }), pick('scan.png', { size, isImage: true })]);
  expect(chat.draft.get().files.map(({ name }) => name)).toEqual(['scan.png']);
  expect(chat.toast.current.get()?.text).toContain('film.mp4');
});

test('a message carries ten files and fifty photos, all of one size', () => {
  const photo = { mime: 'image/png', isImage: true };
  // The chat may have opened with an earlier draft.
  app.write(chat, { files: [] });
  app.addPicked(chat, [pick('first.png', { ...photo, original: true })]);
  app.addPicked(chat, [
    ...Array.from({ length: 51 }, () => pick('a.png', photo)),
    ...Array.from({ length: 11 }, () => pick('a.txt')),
  ]);
  const files = chat.draft.get().files;
  expect(files.filter(({ isImage }) => isImage)).toHaveLength(50);
  expect(files).toHaveLength(60);
  expect(files.every(({ isImage, original }) => !isImage || original)).toBe(true);
  expect(chat.toast.current.get()?.text).toContain('10');
});
