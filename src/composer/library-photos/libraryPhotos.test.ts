/*
 * Tests the thumbnail queue and the library copies against fakes for files, pictures and the photo
 * library. `studio.log` records the picture steps, which shows what was opened and in which order.
 */
import { offerFile } from '@test/platform/files/fileSystem';
import { studio } from '@test/platform/pictures/imageManipulation';
import { inCloud } from '@test/platform/pictures/libraryAssets';
import { copyLibraryAsset } from './copyLibraryAsset';
import { holdLibraryThumbnails, type LibraryThumbnail, requestThumbnail } from './libraryThumbnails';

const asset = (id: string, mediaType: 'photo' | 'video' = 'photo') => {
  // The content decides the extension: these bytes are recognised as `gif` and `mov`, while the
  // file name ends in `.x`.
  offerFile(`content://media/${id}`, mediaType === 'photo' ? 'GIF89a' : '....ftypqt  ');
  return { id, mediaType, modificationTime: 5.4, width: 4000, height: 3000, filename: `${id}.x` };
};
const settle = async () => {
  // `setImmediate` stays real, so each turn lets waiting promises go on while the faked clock
  // stands still.
  for (let turn = 0; turn < 5; turn += 1) await new Promise(setImmediate);
};
const opened = () => studio.log.filter((step) => step.startsWith('open')).map((step) => step.at(-1));

beforeEach(() => {
  jest.useFakeTimers({ doNotFake: ['setImmediate', 'nextTick'] });
  studio.log = [];
});
afterEach(() => jest.useRealTimers());

// The requests come at 0, 500, 600 and twice at 1400 ms. Counted from 1400, `b` is 900 ms old and
// belongs to the current screen, but `a` is too old and goes last. Both requests for `c` share one
// lookup, so it is opened once and shown twice.
test('thumbnails of the current screen load first, in order, then older requests, and cancelled ones never', async () => {
  const release = holdLibraryThumbnails();
  const shown: string[] = [];
  const want = async (id: string, afterMs: number) => {
    jest.advanceTimersByTime(afterMs);
    const stop = requestThumbnail(asset(id), 200, () => shown.push(id));
    await settle();
    return stop;
  };
  await want('a', 0);
  await want('b', 500);
  const leave = await want('x', 100);
  await want('c', 800);
  await want('c', 0);
  leave();
  expect(opened()).toEqual([]);

  release();
  // A second call of the same release must not count as another one.
  release();
  await settle();
  expect(opened()).toEqual(['b', 'c', 'a']);
  expect(shown).toEqual(['b', 'c', 'c', 'a']);
  // At 4000 x 3000 the height is the shorter side, so only the height is set.
  expect(studio.log).toContain('resize auto x 200');
});

test('a photo that is only in a cloud has no thumbnail', async () => {
  inCloud.add('far');
  const shown: LibraryThumbnail[] = [];
  requestThumbnail(asset('far'), 200, (thumbnail) => shown.push(thumbnail));
  await settle();
  expect(shown).toEqual([{ uri: null, failed: true, cloud: true }]);
});

test('an item is copied once, and its extension follows from its content', async () => {
  const first = await copyLibraryAsset(asset('p/1'));
  expect(first).toMatchObject({ name: 'p/1.gif', mime: 'image/gif', size: 6 });
  // The source changes, yet the result stays equal, because 5.4 and 5 both round to 5 and the
  // first copy is found again.
  offerFile('content://media/p/1', 'gone');
  expect(
    await copyLibraryAsset({ id: 'p/1', mediaType: 'photo', modificationTime: 5, filename: 'p/1.x' }),
  ).toEqual(first);
  expect((await copyLibraryAsset(asset('v', 'video')))?.name).toBe('v.mov');
});
