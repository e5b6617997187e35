/**
 * Starts at a random number: two devices may create an id at the same moment, and the server ignores a
 * message whose id it already has.
 */
let last = Math.floor(Math.random() * 1e9);

/**
 * "u" is for the user's messages, "a" and "bot" for replies, "q" for waiting messages, and "h" for saved messages
 * to which the server gave no id.
 */
export function nextId(prefix: 'u' | 'a' | 'q' | 'h' | 'bot'): string {
  last += 1;
  return `${prefix}-${Date.now()}-${last}`;
}

/** Returns when an id was created on a device, in milliseconds, or null for ids from the server. */
export function madeAt(id: string): number | null {
  const [, time] = /^[a-z]+-(\d{13})-/.exec(id) ?? [];
  return time ? Number(time) : null;
}
