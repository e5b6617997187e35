import type { VideoMeta } from '@/files/video/videoFacts';

const MIN_ASPECT = 0.5;
const MAX_ASPECT = 2.4;
const DEFAULT_ASPECT = 16 / 9;

export const videoAspect = (meta: VideoMeta | null): number =>
  meta ? Math.min(MAX_ASPECT, Math.max(MIN_ASPECT, meta.width / meta.height)) : DEFAULT_ASPECT;

export const videoFileName = (name?: string): string =>
  name && /\.[a-z\d]{2,5}$/i.test(name) ? name : `${name || 'video'}.mp4`;
