/** In the cache folder: what may stay no longer than its page. Browsers hold it in memory alone. */
export const PASSING_FILES = 'locked-view/';
