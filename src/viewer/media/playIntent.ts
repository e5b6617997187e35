import type { VideoPlayer } from '@/platform/video/videoPlayerTypes';

/**
 * Pauses a video while its page isn't active, and continues it afterwards unless the user had paused it.
 */
export function createPlayIntent(player: VideoPlayer, startsActive: boolean) {
  let isActive = startsActive;
  let shouldPlay = true;
  return {
    listen: () =>
      player.onPlaying((isPlaying) => {
        // Buffering also stops a player, which doesn't mean that the user has paused it.
        if (isActive && (isPlaying || player.status() !== 'loading')) shouldPlay = isPlaying;
      }),
    start() {
      if (isActive) player.play();
      else shouldPlay = true;
    },
    setActive(next: boolean) {
      if (next === isActive) return;
      isActive = next;
      if (!isActive) player.pause();
      else if (shouldPlay) player.play();
    },
  };
}
