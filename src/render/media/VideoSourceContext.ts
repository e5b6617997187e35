import { createContext } from 'react';
import type { VideoSource } from '@/platform/video/videoPlayerTypes';

/** Set where videos need the headers of a share. Null for videos that don't belong to the share. */
export const VideoSourceContext = createContext<(address: string) => VideoSource | null>(() => null);
