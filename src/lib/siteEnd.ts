const LONGEST = 36;

/** A host in one line. Its end says whose it is. */
export const siteEnd = (host: string): string =>
  host.length > LONGEST ? `…${host.slice(1 - LONGEST)}` : host;
