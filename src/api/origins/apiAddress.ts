import { API_ORIGINS, API_PREFIX, apiRoot, CN_APP_ROOT } from './apiOrigins';

const knownRoots = [...API_ORIGINS.map((origin) => origin + API_PREFIX), CN_APP_ROOT];

/** Some paths are full addresses already, because they must go to a certain origin. */
export const url = (path: string): string =>
  knownRoots.some((root) => path.startsWith(`${root}/`)) ? path : apiRoot() + path;
