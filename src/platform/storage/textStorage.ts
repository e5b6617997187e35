/** In characters. Android can store longer ones, but never reads them again. */
export const LONGEST_TEXT = 600_000;

/** Texts by key that outlive the app's process. */
export type TextStorage = {
  getItem(key: string): Promise<string | null>;
  setItem(key: string, value: string): Promise<void>;
  removeItem(key: string): Promise<void>;
};

export type KeyValueStorage = TextStorage & {
  getAllKeys(): Promise<readonly string[]>;
  removeMany(keys: readonly string[]): Promise<void>;
};
