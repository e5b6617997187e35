import { createEvent } from '@/lib/event';
import type { VideoPlayer, VideoStatus } from '@/platform/video/videoPlayerTypes';
import { createPlayIntent } from './playIntent';

function fakePlayer() {
  const playing = createEvent<[boolean]>();
  let [isPlaying, status]: [boolean, VideoStatus] = [false, 'ready'];
  const setPlaying = (next: boolean) => () => {
    isPlaying = next;
    playing.emit(next);
  };
  const player: VideoPlayer = {
    load: async () => {},
    play: setPlaying(true),
    pause: setPlaying(false),
    seek: () => {},
    position: () => 0,
    status: () => status,
    isPlaying: () => isPlaying,
    onStatus: () => () => {},
    onPlaying: playing.subscribe,
  };
  const buffer = () => {
    status = 'loading';
    player.pause();
  };
  return { player, buffer };
}

test.each([
  ['played', (): void => {}, true],
  ['was paused by the user', ({ player }: ReturnType<typeof fakePlayer>) => player.pause(), false],
  ['was buffering', ({ buffer }: ReturnType<typeof fakePlayer>) => buffer(), true],
])('continues a video that %s before its page became inactive', (_, before, playsAgain) => {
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

test('a source that is ready while the page is inactive plays once it is active', () => {
  const { player } = fakePlayer();
  const intent = createPlayIntent(player, false);
  intent.start();
  expect(player.isPlaying()).toBe(false);
  intent.setActive(true);
  expect(player.isPlaying()).toBe(true);
});
