/*
 * Checks in which format and size a chat picture is sent, and what happens when its conversion
 * fails, hangs or gives too large a file. The tests write small hand-made files, set the picture
 * size, the saved bytes or a delay in the shared `studio` object, and call `chatImageForUpload`.
 * They then compare the returned file with the steps logged in `studio` and, for timeouts, with
 * the files left on disk.
 */
import { filesOnDisk } from '@test/platform/files/fileSystem';
import { studio } from '@test/platform/pictures/imageManipulation';
import { chatImageForUpload } from '@/composer/pictures/imagePreparation';
import type { PickedFile } from '@/files/pickedFile';
import { writeBase64 } from '@/platform/files/fileSystem';

const MB = 1024 * 1024;
/**
 * `setImmediate` stays real, so this lets pending promises go on while the faked clock stands
 * still.
 */
const settle = () => new Promise(setImmediate);

beforeEach(() => {
  jest.useFakeTimers({ doNotFake: ['setImmediate', 'nextTick'] });
  // `studio` is shared by the tests, so values set by one would otherwise reach the next.
  Object.assign(studio, {
    size: { width: 4000, height: 3000 },
    savedBytes: null,
    log: [],
    pause: Promise.resolve(),
  });
});
afterEach(() => jest.useRealTimers());

/**
 * A number as `content` means that many zero bytes. The returned file has no size unless `rest`
 * gives one, so the sizes expected below have to come from the disk.
 */
async function picture(
  name: string,
  mime: string,
  content: number | Buffer = 9,
  rest: Partial<PickedFile> = {},
) {
  const uri = `file:///data/app/cache/${encodeURIComponent(name)}`;
  const bytes = typeof content === 'number' ? Buffer.alloc(content) : content;
  await writeBase64(uri, bytes.toString('base64'));
  return { uri, name, mime, isImage: true, ...rest };
}

/**
 * The last 4 bytes take the place of the checksum, which the header reader skips without checking.
 */
function chunk(type: string, data: Buffer) {
  const length = Buffer.alloc(4);
  length.writeUInt32BE(data.length);
  return Buffer.concat([length, Buffer.from(type), data, Buffer.alloc(4)]);
}

/**
 * The colour type lands at byte 25 of the file: 8 bytes of signature, 8 for the length and type of
 * the chunk, then offset 9 in its data. Types 4 and 6 have alpha; type 3 has a palette and is
 * transparent only with a tRNS chunk before IDAT.
 */
function png(width: number, height: number, colourType: number, ...before: string[]) {
  const header = Buffer.alloc(13);
  header.writeUInt32BE(width, 0);
  header.writeUInt32BE(height, 4);
  header[9] = colourType;
  return Buffer.concat([
    Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]),
    chunk('IHDR', header),
    ...before.map((type) => chunk(type, Buffer.alloc(30))),
    chunk('IDAT', Buffer.alloc(9)),
  ]);
}

// The short side is kept at 800 where possible: 7000 * 800 / 1080 gives 5185. For a height of
// 12,000 the same factor gives 8889, so the limit of 8000 takes over. A short side of 700 is
// already below 800, so that picture isn't scaled.
test.each([
  ['a wide photo', { width: 4000, height: 3000 }, ['resize 1568 x auto', 'save 0.7']],
  ['a high one', { width: 3000, height: 4000 }, ['resize auto x 1568', 'save 0.7']],
  ['a small one', { width: 1000, height: 800 }, ['save 0.7']],
  ['a long screenshot', { width: 1080, height: 7000 }, ['resize auto x 5185', 'save 0.7']],
  ['a very long one', { width: 1080, height: 12_000 }, ['resize auto x 8000', 'save 0.7']],
  ['a wide table', { width: 6000, height: 1000 }, ['resize 4800 x auto', 'save 0.7']],
  ['a long one that is narrow', { width: 700, height: 5000 }, ['save 0.7']],
])('%s is sent as a JPEG of bounded size', async (_, size, steps) => {
  studio.size = size;
  const sent = await chatImageForUpload(
    await picture('IMG.1.HEIC', 'image/heic', 9, { mediaLibraryId: '7' }),
  );
  expect(sent).toMatchObject({ name: 'IMG.1.jpg', mime: 'image/jpeg', size: 9, mediaLibraryId: '7' });
  expect(studio.log.slice(1)).toEqual(steps);
  // Pictures that were opened have to be released again, or their memory stays in use.
  expect(studio.held).toBe(0);
});

// A clear PNG stays a PNG only if it needs no scaling and has at most 1 MB. A width of 1568 gives
// a factor of exactly 1, while 1569 gives slightly less and leads to a WebP.
test.each([
  ['a clear logo', png(1568, 900, 6), 'logo.png'],
  ['a clear logo that is too wide', png(1569, 900, 6), 'logo.webp'],
  ['a long screenshot with a clear edge', png(720, 7000, 6), 'logo.png'],
  ['a logo of few colours, some of them clear', png(900, 900, 3, 'PLTE', 'tRNS'), 'logo.png'],
  ['a logo of few colours', png(900, 900, 3, 'PLTE'), 'logo.jpg'],
  ['a picture without clear parts', png(900, 900, 2), 'logo.jpg'],
  ['a clear picture of more than 1 MB', Buffer.concat([png(900, 900, 6), Buffer.alloc(MB)]), 'logo.webp'],
])('%s is sent as something that can show it', async (_, content, name) => {
  expect((await chatImageForUpload(await picture('logo.png', 'image/png', content))).name).toBe(name);
});

/**
 * The text before `rest` is 20 bytes long, so the first number is byte 20, where VP8X has its
 * flags, and the fifth is byte 24, which is read for VP8L.
 */
const webp = (kind: string, ...rest: number[]) =>
  Buffer.concat([Buffer.from(`RIFF----WEBP${kind}----`), Buffer.from(rest)]);

// The two photos have 0x10 at a position that doesn't count for their type of chunk, so they fail
// if the reader looks at the wrong byte.
test.each([
  ['a clear sticker', webp('VP8X', 0x10), 'sticker.webp'],
  ['a clear sticker without losses', webp('VP8L', 0x2f, 0, 0, 0, 0x10), 'sticker.webp'],
  ['a photo with a colour profile', webp('VP8X', 0x20, 0, 0, 0, 0x10), 'sticker.jpg'],
  ['a plain photo', webp('VP8 ', 0x10, 0, 0, 0, 0x10), 'sticker.jpg'],
])('%s is sent as something that can show it', async (_, content, name) => {
  expect((await chatImageForUpload(await picture('sticker.webp', 'image/webp', content))).name).toBe(name);
});

test.each([
  ['GIF', 'image/gif', Buffer.from('GIF89a')],
  ['WebP', 'image/webp', webp('VP8X', 0x02)],
])('an animated %s still moves', async (_, mime, content) => {
  const file = await picture('party', mime, content);
  expect(await chatImageForUpload(file)).toEqual({ ...file, size: content.length });
});

test('an animated picture above 20 MB is sent as a still', async () => {
  // The still must fit into 6 MB as well, so the size of the saved file is set apart from that of
  // the source.
  studio.savedBytes = 9;
  const file = await picture('party.gif', 'image/gif', 20 * MB + 1);
  expect(await chatImageForUpload(file)).toMatchObject({ name: 'party.jpg', mime: 'image/jpeg' });
});

test.each([
  ['PNG as it is', 'image/png', 'a.x'],
  ['HEIC as a JPEG', 'image/heic', 'a.jpg'],
])('an original goes at full size: %s', async (_, mime, name) => {
  const sent = await chatImageForUpload(await picture('a.x', mime, 9, { original: true }));
  expect(sent).toMatchObject({ name, size: 9 });
  // Originals are converted without a resize step, whatever their dimensions.
  expect(studio.log.slice(1)).toEqual(name === 'a.x' ? [] : ['save 0.92']);
});

describe('a picture that the device can not convert', () => {
  const unreadable = () => {
    studio.pause = Promise.reject(new Error('no such format'));
    // Handled here at once, because the code under test awaits the promise only later and the
    // rejection would count as unhandled until then.
    studio.pause.catch(() => {});
  };
  const tooLarge = 'Image too large — use a smaller one or crop it first.';

  // The limit of 20 MB is inclusive and doesn't apply to originals, which have the general limit
  // for files. TIFF is refused at 9 bytes because its type isn't among those the server reads.
  test.each([
    ['goes as it is', 'image/heic', 20 * MB, {}, null],
    ['is refused above 20 MB', 'image/heic', 20 * MB + 1, {}, tooLarge],
    ['is refused when the server can not read it either', 'image/tiff', 9, {}, tooLarge],
    ['goes as an original above 20 MB', 'image/heic', 20 * MB + 1, { original: true }, null],
  ])('%s', async (name, mime, size, rest, refusal) => {
    unreadable();
    const sent = chatImageForUpload(await picture(name, mime, size, rest));
    if (refusal) await expect(sent).rejects.toThrow(refusal);
    else expect(await sent).toMatchObject({ name, mime, size });
  });

  test('is refused when the result is larger than 6 MB', async () => {
    // The conversion works here, so the source isn't sent instead, although it has just 9 bytes.
    studio.savedBytes = 6 * MB + 1;
    await expect(chatImageForUpload(await picture('a.jpg', 'image/jpeg'))).rejects.toThrow(tooLarge);
  });
});

test('two run at a time; after a timeout the original is sent, and the late result is deleted', async () => {
  let goOn = () => {};
  studio.pause = new Promise((resolve) => {
    goOn = resolve;
  });
  const files = await Promise.all(['a', 'b', 'c'].map((name) => picture(`${name}.jpg`, 'image/jpeg')));
  const before = Object.keys(filesOnDisk()).length;
  const sent = Promise.all(files.map(chatImageForUpload));
  await settle();
  expect(studio.held).toBe(2);

  // The time in the queue counts too, so the third picture times out along with the two that are
  // running.
  await jest.advanceTimersByTimeAsync(15_000);
  expect((await sent).map(({ uri }) => uri)).toEqual(files.map(({ uri }) => uri));
  goOn();
  // Gives the two late conversions time to save their files and delete them. The third was never
  // opened, so the log has two openings.
  await settle();
  await settle();
  expect(studio.log.filter((step) => step.startsWith('open'))).toHaveLength(2);
  expect(Object.keys(filesOnDisk())).toHaveLength(before);
});
