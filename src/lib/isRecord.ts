/** What came from outside, not yet read. */
export type Fields = Readonly<Record<string, unknown>>;

/** An object whose members can be looked at: the first test of anything that comes from outside. */
export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);
