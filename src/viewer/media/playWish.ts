import type { VideoPlayer } from '@/platform/video/videoPlayerTypes';

/** A video plays while its page is active, unless the user has paused it. */
export function createPlayWish(player: VideoPlayer, isActive: boolean) {
  let active = isActive;
  let wanted = true;
  return {
    listen: () =>
      player.onPlaying((isPlaying) => {
        // A player also stops to load more.
        if (active && (isPlaying || player.status() !== 'loading')) wanted = isPlaying;
      }),
    /** There is a new source. */
    start() {
      if (active) player.play();
      else wanted = true;
    },
    setActive(next: boolean) {
      if (next === active) return;
      active = next;
      if (!active) player.pause();
      else if (wanted) player.play();
    },
  };
}
