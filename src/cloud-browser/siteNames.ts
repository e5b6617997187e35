const ADDRESS = /^https?:\/\/(?:[^/\\?#]*@)?([^/\\?#]+)/i;

/** Whose page it is, as its address says. A name before an "@" is none of a site. */
export const siteOfAddress = (address: string | null | undefined): string =>
  ADDRESS.exec(address ?? '')?.[1] ?? '';

/** The same as people say it. */
export const shortSite = (address: string | null | undefined): string =>
  siteOfAddress(address).replace(/^www\./i, '');
