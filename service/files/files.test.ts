/*
 * Runs the file routes over HTTP against the seeded chats, and calls the two path helpers of the
 * storage directly. The route tests sign in first and then send the token in a header or in the
 * address. The chat test depends on its order: a file is refused before a reply has shown it, and
 * opens afterwards.
 */
import { mkdirSync, mkdtempSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { SEEDED_CHATS } from '../chats/seeds/seedIds';
import { readEvents } from '../testing/eventReader';
import { serviceForTests } from '../testing/serviceForTests';
import { seededFileId } from './state';
import { insideFolder, plainName } from './storage';

const { url, call, signIn } = serviceForTests();

test('a file comes in the parts that are asked for', async () => {
  const token = await signIn();
  const address = url(
    `/sandbox/${SEEDED_CHATS.samples}/files/download?path=uploads%2Fsales.csv&token=${token}`,
  );
  const whole = await (await fetch(address)).text();
  const etag = (await fetch(address)).headers.get('ETag') ?? '';
  const part = async (headers: Record<string, string>) => {
    const answer = await fetch(address, { headers });
    return [answer.status, answer.headers.get('Content-Range'), await answer.text()];
  };
  // Characters are counted as bytes here, so the seed file must consist of one-byte characters.
  const size = whole.length;

  // Both ends of a range are included: 6-10 is five bytes, which slice writes as 6 to 11.
  expect(await part({ Range: 'bytes=6-10' })).toEqual([206, `bytes 6-10/${size}`, whole.slice(6, 11)]);
  expect(await part({ Range: 'bytes=40-' })).toEqual([206, `bytes 40-${size - 1}/${size}`, whole.slice(40)]);
  expect(await part({ Range: 'bytes=-4' })).toEqual([
    206,
    `bytes ${size - 4}-${size - 1}/${size}`,
    whole.slice(-4),
  ]);
  expect((await part({ Range: 'bytes=40-', 'If-Range': etag }))[0]).toBe(206);
  // With another tag, the part that the client already has belongs to other content, so the whole
  // file comes with 200.
  expect(await part({ Range: 'bytes=40-', 'If-Range': '"older"' })).toEqual([200, null, whole]);
  // The last byte is at size - 1, so a range that starts at size is the first one outside.
  expect((await part({ Range: `bytes=${size}-` })).slice(0, 2)).toEqual([416, `bytes */${size}`]);
});

test('a file that is taken back is gone, and its address is never given again', async () => {
  const headers = { Authorization: `Bearer ${await signIn()}` };
  const files = url(`/sandbox/${SEEDED_CHATS.long}/files`);
  const upload = async () => {
    const form = new FormData();
    // The part is called "raw": the kept name has to come from the form field.
    form.append('files', new Blob(['text']), 'raw');
    form.append('original_filename', 'notes.txt');
    const answer = await (await fetch(`${files}/upload`, { method: 'POST', headers, body: form })).json();
    return answer.files[0];
  };
  const first = await upload();
  expect(first).toMatchObject({ original_filename: 'notes.txt', size: 4 });
  const query = `path=${encodeURIComponent(first.path)}`;
  const download = async () => (await fetch(`${files}/download?${query}`, { headers })).text();
  expect(await download()).toBe('text');
  await fetch(`${files}/staged?${query}`, { method: 'DELETE', headers });
  expect(await download()).toContain('File not found');
  // The same name is uploaded after the deletion, when no file on the disk would force another
  // address.
  expect((await upload()).path).not.toBe(first.path);
});

test('who may read a chat may open the files that its replies show, and no others of its owner', async () => {
  const [anna, ben, finn] = await Promise.all(
    ['anna', 'ben', 'finn'].map((name) => signIn(`${name}@example.com`)),
  );
  const { shared } = SEEDED_CHATS;
  const open = async (number: number, token = '') => {
    const query = `file_id=${seededFileId(number)}&conversation_id=${shared}&token=${token}`;
    return (await fetch(url(`/knowledge-base/preview?${query}`))).status;
  };
  // File 3 belongs to another chat and no card shows it here yet, so only its owner would get it.
  expect(await open(3, ben)).toBe(404);

  await call('POST', '/dev/speed', { characters_per_second: 20_000 });
  const asked = await fetch(url(`/session/run?conversation_id=${shared}`), {
    method: 'POST',
    headers: { Authorization: `Bearer ${anna}` },
    body: JSON.stringify({ message: 'demo files', client_msg_id: 'm-files' }),
  });
  // The card that opens file 3 to readers comes with this reply, so its events are read before the
  // files are asked for.
  await readEvents(asked);
  // Ben reads the chat, Finn is stopped by the check of the chat, and file 2 stays closed because
  // no card shows it.
  expect(await Promise.all([open(3, ben), open(3, finn), open(2, ben)])).toEqual([200, 403, 404]);
});

test('names of any length become files, and keep their ending', () => {
  // The name has 548 bytes: 540 of three-byte letters, 4 of the fish and 4 of the ending. The last
  // 64 letters, the fish and the ending make exactly 200.
  const name = plainName(`${'港口潮汐观测'.repeat(30)}🐟.pdf`);
  expect([Buffer.byteLength(name) <= 200, name.slice(-8)]).toEqual([true, '汐观测🐟.pdf'.slice(-8)]);
  expect(plainName('..\\..\\notes.txt')).toBe('notes.txt');
});

test('no path leads out of its folder', () => {
  const root = mkdtempSync(join(tmpdir(), 'duriv-paths-'));
  const folder = join(root, 'chat');
  mkdirSync(join(folder, 'uploads'), { recursive: true });
  // This name begins with the name of the folder, so comparing prefixes without a separator would
  // let it through.
  mkdirSync(join(root, 'chat-of-others'));
  writeFileSync(join(folder, 'uploads/a.txt'), '');
  writeFileSync(join(root, 'secret.txt'), '');
  symlinkSync(join(root, 'secret.txt'), join(folder, 'link.txt'));

  // A path is allowed even if nothing is there: callers check for existence themselves.
  const allowed = ['uploads/a.txt', 'uploads/../uploads/a.txt', 'not/there.txt'];
  const refused = [
    '',
    '..',
    '../secret.txt',
    '../chat-of-others/a',
    '/etc/passwd',
    'a\0b',
    '..\\secret.txt',
    'link.txt',
    '.',
  ];
  // The filters leave the paths that got the wrong answer, so a failed test names them.
  expect(allowed.filter((path) => !insideFolder(folder, path))).toEqual([]);
  expect(refused.filter((path) => insideFolder(folder, path))).toEqual([]);
  rmSync(root, { recursive: true });
});
