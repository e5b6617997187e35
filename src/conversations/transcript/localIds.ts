/**
 * Counts from anywhere: two devices may make an id in the same moment, and messages of one id are the same to the
 * server, which then takes only the first.
 */
let last = Math.floor(Math.random() * 1e9);

/** Id of a row made on this device: "u" for the user's, "a" for replies, "q" for waiting ones. */
export function nextId(prefix: 'u' | 'a' | 'q' | 'h' | 'bot'): string {
  last += 1;
  return `${prefix}-${Date.now()}-${last}`;
}

/** When the row of such an id was made; null for ids of others. */
export function madeAt(id: string): number | null {
  const [, time] = /^[a-z]+-(\d{13})-/.exec(id) ?? [];
  return time ? Number(time) : null;
}
