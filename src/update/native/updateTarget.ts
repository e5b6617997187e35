export const PACKAGE = 'io.duriv.mobile';
export const STORE_APP_PAGE = `market://details?id=${PACKAGE}`;

export type UpdateTarget = {
  /** Missing for a build that the app downloads itself. */
  store?: 'play' | 'cnstore';
  version: string;
  /** The version code, by which stores compare builds. */
  code: number;
  url: string;
};
