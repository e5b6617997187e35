import { frameOf } from '@/platform/pictures/browserFrames';

const PICTURE_INTERVAL_MS = 1000;

/** Returns a function that stops sharing, or null if the user cancels the browser's dialog. */
export async function shareBrowserScreen(
  onPicture: (jpeg: string) => void,
  onEnd: () => void,
): Promise<(() => void) | null> {
  const stream = await navigator.mediaDevices.getDisplayMedia({ video: true }).catch(() => null);
  const [track] = stream?.getVideoTracks() ?? [];
  if (!track) return null;
  const video = document.createElement('video');
  video.muted = true;
  video.srcObject = stream;
  const sendPicture = () => {
    const picture = frameOf(video);
    if (picture) onPicture(picture);
  };
  const timer = setInterval(sendPicture, PICTURE_INTERVAL_MS);
  void video.play().then(sendPicture, () => {});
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
