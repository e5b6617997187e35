import type { VideoPlayer } from '@/platform/video/videoPlayerTypes';

export function createPlayIntent(player: VideoPlayer, isActive: boolean) {
  let active = isActive;
  let wanted = true;
  return {
    listen: () =>
      player.onPlaying((isPlaying) => {
        // Buffering also stops a player, which doesn't mean that the user has paused it.
        if (active && (isPlaying || player.status() !== 'loading')) wanted = isPlaying;
      }),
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
