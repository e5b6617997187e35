/**
 * Starts at a random number, because the server ignores a message whose id it already has, and two devices may create
 * one at the same moment.
 */
let last = Math.floor(Math.random() * 1e9);

/** Creates an id for a row: "u" for the user's messages, "a" for replies, "q" for waiting messages. */
export function nextId(prefix: 'u' | 'a' | 'q' | 'h' | 'bot'): string {
  last += 1;
  return `${prefix}-${Date.now()}-${last}`;
}

/** When an id was created on a device, in milliseconds; null for the server's ids. */
export function madeAt(id: string): number | null {
  const [, time] = /^[a-z]+-(\d{13})-/.exec(id) ?? [];
  return time ? Number(time) : null;
}
