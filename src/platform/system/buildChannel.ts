import { config } from '@/config';

/** For an app store in mainland China. */
export const IS_CN_STORE_BUILD = config.buildChannel === 'cnstore';
/** True for every app store, also in mainland China. Users install all other builds by hand. */
export const IS_PLAY_BUILD = config.buildChannel !== 'sideload';
