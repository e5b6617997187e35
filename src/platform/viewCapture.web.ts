import type { View } from 'react-native';
import { captureRef } from 'react-native-view-shot';

/** The capture stretches pictures over their boxes: each gets the size that it is seen at, until it is taken. */
function unfolded(root: HTMLElement): () => void {
  const pictures = [...root.querySelectorAll('img')].filter((one) => one.naturalWidth && one.naturalHeight);
  const changed = pictures.map((picture) => {
    const { objectFit } = getComputedStyle(picture);
    const { offsetWidth, offsetHeight, naturalWidth, naturalHeight } = picture;
    const written = picture.style.cssText;
    const fits = [offsetWidth / naturalWidth, offsetHeight / naturalHeight];
    return { picture, written, objectFit, offsetWidth, offsetHeight, fits };
  });
  for (const { picture, objectFit, offsetWidth, offsetHeight, fits } of changed) {
    if (objectFit !== 'cover' && objectFit !== 'contain') continue;
    const scale = objectFit === 'cover' ? Math.max(...fits) : Math.min(...fits);
    const [width, height] = [picture.naturalWidth * scale, picture.naturalHeight * scale];
    Object.assign(picture.style, {
      position: 'absolute',
      left: `${(offsetWidth - width) / 2}px`,
      top: `${(offsetHeight - height) / 2}px`,
      width: `${width}px`,
      height: `${height}px`,
      maxWidth: 'none',
    });
  }
  return () => {
    for (const { picture, written } of changed) picture.style.cssText = written;
  };
}

/** A browser gives the picture as an address that holds it. */
export async function captureView(view: View): Promise<string> {
  const fold = view instanceof HTMLElement ? unfolded(view) : () => {};
  try {
    return await captureRef(view, { format: 'png', quality: 1, result: 'data-uri' });
  } finally {
    fold();
  }
}
