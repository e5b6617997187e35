import { frameOf } from '@/platform/pictures/browserFrames';

const PICTURE_EVERY_MS = 1000;

/** Returns a function that stops sharing, or null if the user cancels the browser's dialog. */
export async function shareBrowserScreen(
  onPicture: (jpeg: string) => void,
  onEnd: () => void,
): Promise<(() => void) | null> {
  const shared = await navigator.mediaDevices.getDisplayMedia({ video: true }).catch(() => null);
  const [track] = shared?.getVideoTracks() ?? [];
  if (!track) return null;
  const video = document.createElement('video');
  video.muted = true;
  video.srcObject = shared;
  const look = () => {
    const picture = frameOf(video);
    if (picture) onPicture(picture);
  };
  const timer = setInterval(look, PICTURE_EVERY_MS);
  void video.play().then(look, () => {});
  const stop = () => {
    clearInterval(timer);
    track.stop();
    video.srcObject = null;
  };
  // Fires only when the user ends sharing in the browser's own controls, not after `track.stop()`.
  track.onended = () => {
    stop();
    onEnd();
  };
  return stop;
}
