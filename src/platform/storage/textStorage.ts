/** In characters. Android stores longer texts but then fails to read them. */
export const MAX_TEXT_LENGTH = 600_000;

export type TextStorage = {
  getItem(key: string): Promise<string | null>;
  setItem(key: string, value: string): Promise<void>;
  removeItem(key: string): Promise<void>;
};

export type KeyValueStorage = TextStorage & {
  getAllKeys(): Promise<readonly string[]>;
  removeMany(keys: readonly string[]): Promise<void>;
};
