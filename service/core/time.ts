/** The server's time format: UTC without a "Z", with microseconds. */
export const serverTime = (at: number = Date.now(), microseconds = 0) =>
  new Date(at).toISOString().replace('Z', String(microseconds % 1000).padStart(3, '0'));

export const MINUTE = 60_000;
export const HOUR = 60 * MINUTE;
export const DAY = 24 * HOUR;
