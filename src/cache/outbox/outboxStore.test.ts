import { refuseWrites } from '@test/device';
import { outboxRow } from '@test/outboxRow';
import { filesOnDisk, offerFile, readText, writeText } from '@test/platform/files/fileSystem';
import { resetKeyValueStorage, storedTexts } from '@test/platform/storage/keyValueStorage';
import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { persistOutboxFiles, sweepRowFiles, takeOutboxFiles } from './outboxFiles';
import type { OutboxRow } from './outboxRow';
import { clearMessageOutboxes, createOutbox, openOutbox } from './outboxStore';

const KEY = 'duriv:message-outbox:me%40x:a%3Ab';

const row = (id: string, status: OutboxRow['status'] = 'queued') => outboxRow(id, { status });

const open = () => openOutbox('me@x', 'a:b');
const unchanged = (items: readonly OutboxRow[]) => items;
const stored = (): unknown => JSON.parse(storedTexts()[KEY] ?? '[]');

beforeEach(async () => {
  refuseWrites(null);
  await clearMessageOutboxes('me@x');
  resetKeyValueStorage();
});

test('messages wait in order, also over a restart', async () => {
  const adding = ['q1', 'q2', 'q3'].map((id) => open().update((items) => [...items, row(id)]));
  await Promise.all(adding);
  expect(
    open()
      .state.get()
      .items.map(({ id }) => id),
  ).toEqual(['q1', 'q2', 'q3']);
  expect(stored()).toEqual([row('q1'), row('q2'), row('q3')]);
  await open().update(() => []);
  expect(storedTexts()).toEqual({});
});

test('a message may be longer than the storage takes', async () => {
  const long = outboxRow('q1', { text: '一'.repeat(1_000_000) });
  await open().update(() => [long]);
  expect(storedTexts()[KEY]?.length).toBeLessThan(600_000);
  expect((await createOutbox(KEY).update(unchanged))[0]?.text).toBe(long.text);
  await open().update(() => [row('q2')]);
  expect(stored()).toEqual([row('q2')]);
  expect(filesOnDisk()).toEqual({});
});

test('signing out also takes what can’t be read', async () => {
  resetKeyValueStorage({ [KEY]: 'in a file', [`${KEY}:unreadable:1`]: '[{' });
  await clearMessageOutboxes('me@x');
  expect(storedTexts()).toEqual({});
});

test('a message that was being sent when the app ended is unconfirmed', async () => {
  resetKeyValueStorage({ [KEY]: JSON.stringify([row('u1', 'sending'), row('q2')]) });
  const items = await open().update(unchanged);
  expect(items).toEqual([row('u1', 'unconfirmed'), row('q2')]);
  expect(stored()).toEqual(items);
});

test('storage that does not answer at first is asked again', async () => {
  resetKeyValueStorage({ [KEY]: JSON.stringify([row('q1')]) });
  const reading = jest.spyOn(keyValueStorage, 'getItem').mockRejectedValueOnce(new Error('No answer'));
  const outbox = open();
  await new Promise(setImmediate);
  expect(outbox.state.get()).toMatchObject({ ready: false, error: new Error('No answer') });
  expect(await outbox.update((items) => [...items, row('q2')])).toHaveLength(2);
  reading.mockRestore();
});

test.each([
  ['is no JSON', '[{"id":"q1"', []],
  ['holds a row that is none', JSON.stringify([row('q1'), { id: 'q2' }]), [row('q1')]],
])('an outbox that %s is set aside', async (_, text, readable) => {
  resetKeyValueStorage({ [KEY]: text });
  expect(await open().update(unchanged)).toEqual(readable);
  const aside = Object.entries(storedTexts()).filter(([key]) => key !== KEY);
  expect(aside).toEqual([[expect.stringContaining(`${KEY}:unreadable:`), text]]);
});

test.each([
  [
    'throws',
    () => Promise.resolve(),
    () => {
      throw new Error('Queue edit changed');
    },
  ],
  ['can not be stored', async () => refuseWrites((key) => key === KEY), () => [row('q2')]],
])('a change that %s leaves everything as it was', async (_, prepare, change: () => OutboxRow[]) => {
  await open().update(() => [row('q1')]);
  await prepare();
  await expect(open().update(change)).rejects.toThrow();
  refuseWrites(null);
  expect(open().state.get().items).toEqual([row('q1')]);
  expect(await open().update((items) => [...items, row('q3')])).toHaveLength(2);
});

const photo = (uri: string) => ({ uri, name: 'a b.png' });
const rowsWithFiles = () =>
  Object.keys(filesOnDisk()).flatMap((path) => path.match(/(?<=outbox\/)\w+/) ?? []);

describe('files of waiting messages', () => {
  test('two photos of one name both survive, until their message leaves', async () => {
    offerFile('content://photos/1', 'first');
    offerFile('content://photos/2', 'second');
    const inline = { uri: 'data:,x', name: 'c' };
    const kept = await persistOutboxFiles('q1', [
      photo('content://photos/1'),
      { uri: 'content://photos/2', name: '' },
      inline,
    ]);
    expect(kept.map(({ uri }) => uri.split('/q1/').at(-1))).toEqual(['0-a%20b.png', '1-file', 'data:,x']);

    const edited = await persistOutboxFiles('q1', [photo('content://photos/2'), ...kept.slice(0, 1)]);
    const texts = edited.map(({ uri }) => filesOnDisk()[decodeURIComponent(uri.slice('file://'.length))]);
    expect(texts).toEqual(['second', 'first']);

    const [returned] = await takeOutboxFiles('q1', edited);
    await open().update(() => [row('q1')]);
    await open().update(() => []);
    expect(Object.keys(filesOnDisk()).filter((path) => path.includes('outbox'))).toEqual([]);
    expect(returned?.uri).toMatch(/cache\/duriv-returned-q1-0-a%20b\.png$/);
    expect(await readText(returned?.uri ?? '')).toBe('second');
  });

  test('files without a stored message are deleted after a day', async () => {
    const kept = await persistOutboxFiles('kept', [photo('content://photos/1')]);
    await persistOutboxFiles('lost', [photo('content://photos/1')]);
    const stored = async () => JSON.stringify([{ ...row('kept'), files: kept }]);
    await sweepRowFiles(stored);
    expect(rowsWithFiles()).toEqual(['kept', 'lost']);
    const tomorrow = Date.now() + 25 * 3_600_000;
    const clock = jest.spyOn(Date, 'now').mockReturnValue(tomorrow);
    await sweepRowFiles(stored);
    clock.mockRestore();
    expect(rowsWithFiles()).toEqual(['kept']);
  });

  test("a file that can't be copied keeps its URI", async () => {
    const missing = [photo('file:///gone.png')];
    expect(await persistOutboxFiles('q1', missing)).toEqual(missing);
  });
});

test('signing out forgets every message and closes what is still open, but not what others wrote', async () => {
  const others = openOutbox('me', 'a:b');
  const theirFiles = await persistOutboxFiles('q9', [photo('content://photos/1')]);
  const theirs = [
    { ...row('q9'), files: theirFiles.map((file) => ({ ...file, mime: 'image/png', isImage: true })) },
  ];
  await others.update(() => theirs);
  const before = open();
  await before.update(() => [row('q1')]);
  await writeText('file:///data/app/files/duriv-outbox/q1/0-a', 'x');
  const late = before.update((items) => [...items, row('q2')]);
  await clearMessageOutboxes('me@x');
  await expect(late).rejects.toThrow();
  await expect(before.update(() => [row('q3')])).rejects.toThrow();
  expect(Object.keys(storedTexts())).toEqual(['duriv:message-outbox:me:a%3Ab']);
  expect(rowsWithFiles()).toEqual(['q9']);
  expect(await others.update(unchanged)).toEqual(theirs);
  expect(await open().update((items) => [...items, row('q4')])).toEqual([row('q4')]);
});
