let holds = 0;

/** Making thumbnails and preparing pictures for an upload want the same part of the device: the upload goes first. */
export function holdLibraryThumbnails(): () => void {
  holds += 1;
  let held = true;
  return () => {
    if (!held) return;
    held = false;
    holds -= 1;
  };
}

export const areThumbnailsHeld = (): boolean => holds > 0;
