/*
 * Draws the current frame of a video element onto a canvas, shrunk if needed, and returns only the
 * part of the data URL after its comma.
 */
import { FRAME_QUALITY, FRAME_SIDE } from './pictureSizes';

/** A small JPEG in base64; null before the video's first frame. */
export function frameOf(video: HTMLVideoElement): string | null {
  const { videoWidth, videoHeight } = video;
  // Never above 1, so small frames keep their size: 1920 x 1080 gets 0.4 and becomes 768 x 432,
  // while 640 x 480 stays.
  const scale = Math.min(1, FRAME_SIDE / Math.max(videoWidth, videoHeight, 1));
  const canvas = document.createElement('canvas');
  canvas.width = Math.round(videoWidth * scale);
  canvas.height = Math.round(videoHeight * scale);
  if (!canvas.width || !canvas.height) return null;
  canvas.getContext('2d')?.drawImage(video, 0, 0, canvas.width, canvas.height);
  return canvas.toDataURL('image/jpeg', FRAME_QUALITY).split(',')[1] ?? null;
}
