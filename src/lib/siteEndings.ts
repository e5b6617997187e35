import tlds from 'tlds';

export const SITE_ENDINGS: ReadonlySet<string> = new Set(tlds);
/** More often of files than of sites. */
const OF_FILES = /^(?:md|mov|pm|ps|py|rs|sh|tf|zip)$/;

/** A path may follow a site, but no file. */
export const isEndingOfSite = (ending: string, hasPath = false): boolean =>
  SITE_ENDINGS.has(ending) && (hasPath || !OF_FILES.test(ending));
