const MAX_LENGTH = 36;

/** Cuts the start of a long host, because its end tells who owns it. */
export const shortHost = (host: string): string =>
  host.length > MAX_LENGTH ? `…${host.slice(1 - MAX_LENGTH)}` : host;
