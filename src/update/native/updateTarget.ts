import type { AppRelease } from '../release/releaseRecord';

/** As stores and phones know this app. */
export const PACKAGE = 'io.duriv.mobile';
export const STORE_APP_PAGE = `market://details?id=${PACKAGE}`;

/** A newer build of the app. */
export type UpdateTarget = {
  /** Missing for a build that the app fetches by itself. */
  store?: 'play' | 'cnstore';
  version: string;
  /** By which stores count builds. */
  code: number;
  /** Of the installation file, or of the store's page. */
  url: string;
};

const MOST_LETTERS = 24;

/** Version names are short; a server's mistake must not fill the screen. */
export const versionOf = (build: AppRelease['android']): string =>
  (build?.version ?? '').slice(0, MOST_LETTERS);
