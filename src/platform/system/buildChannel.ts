import { config } from '@/config';

/** Made for a mainland app store. */
export const IS_CN_STORE_BUILD = config.buildChannel === 'cnstore';
/** Made for any store; the others are installed by hand. */
export const IS_PLAY_BUILD = config.buildChannel !== 'sideload';
