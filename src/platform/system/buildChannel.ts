import { config } from '@/config';

/** For an app store in mainland China. */
export const IS_CN_STORE_BUILD = config.buildChannel === 'cnstore';
/** For any app store; other builds are installed by hand. */
export const IS_PLAY_BUILD = config.buildChannel !== 'sideload';
