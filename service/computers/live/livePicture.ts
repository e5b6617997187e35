/**
 * Draws a JPEG once per version, on first demand; callers before the next change share the same
 * promise.
 */
export type LivePicture = {
  version(): number;
  changed(): void;
  jpeg(): Promise<Buffer>;
};

export function createLivePicture(draw: () => Promise<Buffer>): LivePicture {
  let version = 0;
  let drawn: Promise<Buffer> | null = null;
  return {
    version: () => version,
    changed() {
      version += 1;
      drawn = null;
    },
    jpeg() {
      drawn ??= draw();
      return drawn;
    },
  };
}
