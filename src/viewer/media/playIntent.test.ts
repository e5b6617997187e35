import { createEvent } from '@/lib/event';
import type { VideoPlayer, VideoStatus } from '@/platform/video/videoPlayerTypes';
import { createPlayIntent } from './playIntent';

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
  const intent = createPlayIntent(fake.player, true);
  intent.listen();
  intent.start();
  before(fake);
  intent.setActive(false);
  expect(fake.player.isPlaying()).toBe(false);
  intent.setActive(true);
  expect(fake.player.isPlaying()).toBe(playsAgain);
});

test('a source that comes while the page moves plays once it stands', () => {
  const { player } = fakePlayer();
  const intent = createPlayIntent(player, false);
  intent.start();
  expect(player.isPlaying()).toBe(false);
  intent.setActive(true);
  expect(player.isPlaying()).toBe(true);
});
