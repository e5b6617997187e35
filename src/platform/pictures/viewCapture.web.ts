/*
 * Captures a view in the browser as a PNG data URI. Images are loaded first, then covered by
 * canvases drawn from them, then the library takes its picture, and at last the page is put back.
 * The order matters: an image that isn't loaded has no natural size and gets no canvas.
 */
import type { View } from 'react-native';
import { pause } from '@/lib/pause';
import { loadScripts } from '../system/lazyScripts';

const LOADING_TIMEOUT_MS = 2000;

/** Lazy images outside the visible part aren't loaded yet. */
async function loadImages(root: HTMLElement): Promise<void> {
  const loading = [...root.querySelectorAll('img')].map((picture) => {
    picture.loading = 'eager';
    return picture.decode();
  });
  // A broken image rejects its decode, which allSettled absorbs; a slow one holds up the capture
  // for two seconds at most.
  await Promise.race([Promise.allSettled(loading), pause(LOADING_TIMEOUT_MS)]);
}

function canvasFor(picture: HTMLImageElement): HTMLCanvasElement | null {
  const { naturalWidth, naturalHeight, offsetWidth, offsetHeight } = picture;
  const canvas = document.createElement('canvas');
  const context = canvas.getContext('2d', { willReadFrequently: true });
  if (!context || !naturalWidth || !naturalHeight || !offsetWidth || !offsetHeight) return null;
  canvas.width = offsetWidth * devicePixelRatio;
  canvas.height = offsetHeight * devicePixelRatio;
  const scales = [canvas.width / naturalWidth, canvas.height / naturalHeight];
  // A picture of 400 by 200 in a box of 100 by 100 has the scales 0.25 and 0.5. With "contain" it
  // is drawn 100 by 50 with 25 free above and below; otherwise 200 by 100, losing 50 at each side.
  const scale = getComputedStyle(picture).objectFit === 'contain' ? Math.min(...scales) : Math.max(...scales);
  const [width, height] = [naturalWidth * scale, naturalHeight * scale];
  context.drawImage(picture, (canvas.width - width) / 2, (canvas.height - height) / 2, width, height);
  try {
    // Throws if the image comes from another site: such a canvas can't be captured.
    context.getImageData(0, 0, 1, 1);
  } catch {
    return null;
  }
  Object.assign(canvas.style, {
    position: 'absolute',
    left: `${picture.offsetLeft}px`,
    top: `${picture.offsetTop}px`,
    width: `${offsetWidth}px`,
    height: `${offsetHeight}px`,
  });
  return canvas;
}

/**
 * The capture library would load all images again and stretch them, so canvases replace the images during the
 * capture.
 */
function replaceImagesByCanvases(root: HTMLElement): () => void {
  const changes = [...root.querySelectorAll('img')].map((picture) => {
    const drawing = canvasFor(picture);
    if (!drawing) return () => {};
    const { visibility } = picture.style;
    picture.after(drawing);
    // Hidden, the image keeps its room, so the offsets of those measured after it stay right.
    picture.style.visibility = 'hidden';
    return () => {
      drawing.remove();
      picture.style.visibility = visibility;
    };
  });
  return () => {
    for (const undo of changes) undo();
  };
}

export async function captureView(view: View): Promise<string> {
  const { captureRef } = await loadScripts(() => import('react-native-view-shot'));
  const root = view instanceof HTMLElement ? view : null;
  if (root) await loadImages(root);
  const undo = root ? replaceImagesByCanvases(root) : () => {};
  try {
    // Without this await, the images would come back before the capture is done.
    return await captureRef(view, { format: 'png', quality: 1, result: 'data-uri' });
  } finally {
    undo();
  }
}
