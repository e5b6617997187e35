import { createEvent } from '@/lib/event';
import type { VideoPlayer, VideoStatus } from '@/platform/video/videoPlayerTypes';
import { createPlayWish } from './playWish';

function fakePlayer() {
  const playing = createEvent<[boolean]>();
  let [isPlaying, status]: [boolean, VideoStatus] = [false, 'ready'];
  const turn = (on: boolean) => () => {
    isPlaying = on;
    playing.emit(on);
  };
  const player: VideoPlayer = {
    load: async () => {},
    play: turn(true),
    pause: turn(false),
    seek: () => {},
    position: () => 0,
    status: () => status,
    isPlaying: () => isPlaying,
    onStatus: () => () => {},
    onPlaying: playing.subscribe,
  };
  const wait = () => {
    status = 'loading';
    player.pause();
  };
  return { player, wait };
}

test.each([
  ['played', (): void => {}, true],
  ['was paused by the user', ({ player }: ReturnType<typeof fakePlayer>) => player.pause(), false],
  ['waited for more', ({ wait }: ReturnType<typeof fakePlayer>) => wait(), true],
])('a video that %s before its page moved', (_, before, playsAgain) => {
  const fake = fakePlayer();
  const wish = createPlayWish(fake.player, true);
  wish.listen();
  wish.start();
  before(fake);
  wish.setActive(false);
  expect(fake.player.isPlaying()).toBe(false);
  wish.setActive(true);
  expect(fake.player.isPlaying()).toBe(playsAgain);
});

test('a source that comes while the page moves plays once it stands', () => {
  const { player } = fakePlayer();
  const wish = createPlayWish(player, false);
  wish.start();
  expect(player.isPlaying()).toBe(false);
  wish.setActive(true);
  expect(player.isPlaying()).toBe(true);
});
