let last = 0;

/** Id of a row made on this device: "u" for the user's, "a" for replies, "q" for waiting ones. */
export function nextId(prefix: 'u' | 'a' | 'q' | 'h' | 'bot'): string {
  last += 1;
  return `${prefix}-${Date.now()}-${last}`;
}
