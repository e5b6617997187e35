import type { VideoMeta } from '@/files/video/videoFacts';

const [NARROWEST, WIDEST, USUAL] = [0.5, 2.4, 16 / 9];

export const videoAspect = (meta: VideoMeta | null): number =>
  meta ? Math.min(WIDEST, Math.max(NARROWEST, meta.width / meta.height)) : USUAL;

export const videoFileName = (name?: string): string =>
  name && /\.[a-z\d]{2,5}$/i.test(name) ? name : `${name || 'video'}.mp4`;
