/** "PDF · 2 MB". Leaves out empty parts. */
export const joinWithDots = (...parts: readonly (string | null | undefined | false)[]): string =>
  parts.filter(Boolean).join(' · ');
