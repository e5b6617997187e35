export type Picture = { readonly image: string; readonly width: number; readonly height: number };

const MAX_KEPT = 4;

/** The last picture of each screen. Kept only in memory, because screens show private content. */
const kept = new Map<string, Picture>();

export const keptFrame = (frameKey: string): Picture | undefined => kept.get(frameKey);

export function keepFrame(frameKey: string, { image, width, height }: Picture) {
  kept.delete(frameKey);
  kept.set(frameKey, { image, width, height });
  for (const oldest of kept.keys()) {
    if (kept.size <= MAX_KEPT) return;
    kept.delete(oldest);
  }
}

export const forgetKeptFrames = () => kept.clear();
