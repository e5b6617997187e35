const LONGEST = 36;

/** Cuts the start of a long host, because its end tells who owns it. */
export const shortHost = (host: string): string =>
  host.length > LONGEST ? `…${host.slice(1 - LONGEST)}` : host;
