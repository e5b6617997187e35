import { api } from '@/api/api';
import { session } from '@/api/session/session';
import { cacheRemoteMedia } from '@/cache/media/mediaCache';
import { saveToPhotos } from '@/platform/pictures/photoAlbum';
import { type AlbumPlan, albumPlan, readAlbumPlan } from './albumPlan';
import { saveVideoToAlbum } from './saveVideoToAlbum';

jest.mock('@/platform/pictures/photoAlbum', () => ({ saveToPhotos: jest.fn(async () => {}) }));
jest.mock('@/cache/media/mediaCache', () => ({ cacheRemoteMedia: jest.fn(async () => 'file:///copy') }));
jest.mock('./albumPlan', () => ({ ...jest.requireActual('./albumPlan'), readAlbumPlan: jest.fn() }));

const source = { width: 3840, height: 2160 };
const waiting = (progress: number): AlbumPlan => ({ album: 'copy', ready: false, progress, source });
const ready: AlbumPlan = { album: 'copy', ready: true, size: { width: 1280, height: 720 }, source };

beforeEach(() => {
  jest.useFakeTimers();
  jest.clearAllMocks();
});
afterEach(() => jest.useRealTimers());

async function save(...plans: (AlbumPlan | null)[]) {
  jest
    .mocked(readAlbumPlan)
    .mockImplementation(async () => (plans.length > 1 ? plans.shift() : plans[0]) ?? null);
  const labels = new Set<string | undefined>();
  const startedAt = Date.now();
  const saving = saveVideoToAlbum({
    address: api.sandboxFileUrl('c', 'long walk.mov'),
    name: 'long walk.mov',
    downloadOriginal: async () => 'file:///original',
    onProgress: ({ label }) => labels.add(label),
  });
  let result: Awaited<typeof saving> | undefined;
  void saving.then((given) => {
    result = given;
  });
  while (!result) await jest.advanceTimersByTimeAsync(1000);
  const [[file, name] = []] = jest.mocked(saveToPhotos).mock.calls;
  return { saved: result.saved, file, name, seconds: (Date.now() - startedAt) / 1000, labels: [...labels] };
}

test.each<AlbumPlan | null>([null, { album: 'original' }, { album: 'none' }])(
  'the video itself goes into the album: %p',
  async (plan) => {
    const whole = { saved: 'original', file: 'file:///original', name: 'long walk.mov' };
    expect(await save(plan)).toMatchObject(whole);
  },
);

test('the copy for phones is saved once the server has finished it', async () => {
  const story = await save(waiting(0.4), null, null, null, null, waiting(0.999), ready);
  expect(story).toMatchObject({ saved: 'copy', file: 'file:///copy', name: 'long walk.mp4' });
  expect(story.labels).toEqual(['Preparing phone version 40%', 'Preparing phone version 99%']);
  expect(jest.mocked(cacheRemoteMedia).mock.lastCall?.[0]).toContain('as=album');
});

test("the wait ends if the copy makes no progress or the server doesn't answer", async () => {
  const stuck = await save(waiting(0.4));
  expect([stuck.saved, Math.round(stuck.seconds / 10)]).toEqual(['none', 18]);
  const silent = await save(waiting(0.4), null);
  expect([silent.saved, silent.seconds]).toEqual(['none', 10]);
});

test("a video isn't saved after another account has signed in", async () => {
  jest.mocked(readAlbumPlan).mockResolvedValue(ready);
  const user = jest.spyOn(session, 'getUserId').mockReturnValue('ana');
  jest.mocked(cacheRemoteMedia).mockImplementationOnce(async () => {
    user.mockReturnValue('ben');
    return 'file:///copy';
  });
  const saving = saveVideoToAlbum({
    address: api.sandboxFileUrl('c', 'walk.mov'),
    name: 'walk.mov',
    downloadOriginal: async () => 'file:///original',
  });
  await expect(saving).rejects.toThrow('stopped');
  expect(saveToPhotos).not.toHaveBeenCalled();
  user.mockRestore();
});

test.each([
  [{ album: 'none' }, { album: 'none' }],
  [
    { album: 'copy', ready: true, width: 1280.4, height: 720, source },
    { album: 'copy', ready: true, size: { width: 1280, height: 720 }, source },
  ],
  [
    { album: 'copy', progress: 7, source: { width: 0, height: 5 } },
    { album: 'copy', ready: false, progress: 1, source: null },
  ],
  [{ album: 'other' }, null],
  ['<html>', null],
])('the server says %p', (answer, plan) => expect(albumPlan(answer)).toEqual(plan));
