import { installedApps, openedOutside } from '@test/platform/system/systemLinks';
import { photosAllowed, saveToPhotos } from '@/platform/pictures/photoAlbum';
import { readAlbumPlan } from './albumPlan';
import { createVideoShare, type VideoShareRequest } from './videoShare';

jest.mock('@/platform/pictures/photoAlbum', () => ({
  photosAllowed: jest.fn(async () => true),
  saveToPhotos: jest.fn(async () => {}),
}));
jest.mock('./albumPlan', () => ({ readAlbumPlan: jest.fn(async () => null) }));
jest.mock('@/ui/sheets/afterSheetClose', () => ({ afterSheetClose: (step: () => void) => step() }));

const notices: string[] = [];
const shared: string[] = [];
let count = 0;

function request(given: Partial<VideoShareRequest> = {}): VideoShareRequest {
  count += 1;
  return {
    key: `/video/${count}`,
    name: 'walk.mp4',
    address: 'https://elsewhere.example/walk.mp4',
    obtain: async () => 'file:///walk.mp4',
    toFiles: async () => async () => void shared.push('walk.mp4'),
    ...given,
  };
}
const start = () => createVideoShare((text) => notices.push(text));
const pass = (ms: number) => jest.advanceTimersByTimeAsync(ms);

beforeEach(() => {
  jest.useFakeTimers();
  jest.clearAllMocks();
  for (const list of [notices, shared, openedOutside]) list.length = 0;
});
afterEach(() => jest.useRealTimers());

test('a video goes into the album once, and from there to another app or out as a file', async () => {
  const share = start();
  const video = request();
  await share.shareVideo(video);
  await share.shareVideo(video);
  expect(saveToPhotos).toHaveBeenCalledTimes(1);
  expect(share.state.get()).toEqual({ card: 'saved', copy: null });

  installedApps.add('weixin');
  share.openWeChat();
  await pass(0);
  expect([openedOutside, shared]).toEqual([['weixin://'], []]);

  installedApps.clear();
  await share.shareVideo(video);
  share.openWeChat();
  await pass(0);
  expect([share.state.get(), shared]).toEqual([null, ['walk.mp4']]);
});

test.each([
  ['may not be used', () => jest.mocked(photosAllowed).mockResolvedValueOnce(false)],
  ['refuses the video', () => jest.mocked(saveToPhotos).mockRejectedValueOnce(new Error('format'))],
])('an album that %s: the video goes out as a file, and a long download shows', async (_, prepare) => {
  prepare();
  let arrive = () => {};
  const share = start();
  const more: VideoShareRequest['toFiles'] = async (report) => {
    report(0.5);
    await new Promise<void>((resolve) => {
      arrive = resolve;
    });
    return async () => void shared.push('file');
  };
  void share.shareVideo(request({ toFiles: more }));
  await pass(299);
  expect(share.state.get()?.card).not.toBe('original');
  await pass(1);
  expect(share.state.get()).toEqual({ card: 'original', progress: 0.5 });
  arrive();
  await pass(0);
  expect([share.state.get(), shared]).toEqual([null, ['file']]);
});

test('saving goes on after the card was closed', async () => {
  jest.mocked(saveToPhotos).mockImplementationOnce(() => new Promise((resolve) => setTimeout(resolve, 500)));
  const share = start();
  void share.shareVideo(request());
  await pass(100);
  share.close();
  await pass(500);
  expect([share.state.get(), notices]).toEqual([null, ['Saved to Photos']]);

  const offered = { width: 5000, height: 2000 };
  const toFiles = async () => {
    await new Promise((resolve) => setTimeout(resolve, 1000));
    return async () => void shared.push('unwanted');
  };
  share.offerFiles({ source: offered, converting: false, toFiles });
  expect(share.state.get()).toEqual({ card: 'refused', converting: false, tooLarge: offered });
  void share.shareAsFile();
  await pass(500);
  share.close();
  await pass(1000);
  expect(shared).toEqual([]);
});

test("a cancelled download doesn't block the next one", async () => {
  jest.mocked(photosAllowed).mockResolvedValueOnce(false).mockResolvedValueOnce(false);
  const share = start();
  let isOver = false;
  const slow = async () => {
    await new Promise((resolve) => setTimeout(resolve, 60_000));
    return async () => void shared.push('slow');
  };
  void share.shareVideo(request({ toFiles: slow })).then(() => {
    isOver = true;
  });
  await pass(500);
  share.close();
  await pass(0);
  expect(isOver).toBe(true);
  await share.shareVideo(request());
  await pass(60_000);
  expect(shared).toEqual(['walk.mp4']);
});

test('a video that can not be fetched fails for the caller, and leaves no card', async () => {
  const share = start();
  const lost = request({ obtain: () => Promise.reject(new Error('no line')) });
  await expect(share.shareVideo(lost)).rejects.toThrow('no line');
  expect([share.state.get(), shared]).toEqual([null, []]);
  expect(readAlbumPlan).not.toHaveBeenCalled();
});
