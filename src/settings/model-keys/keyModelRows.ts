import type { ModelKey } from '@/conversations/model-keys/useModelKeys';

export const MAX_SHOWN = 80;
/** "gpt-4.1" or "@org/model:free". */
const MODEL_ID = /^[A-Za-z0-9@][A-Za-z0-9._:/@+-]{1,199}$/;
const ADDRESS = /^https:\/\/\S+$/i;

type KeyModelRow = { id: string; lowerCaseId: string };

export const modelIds = (models: ModelKey['models']): string[] =>
  (models ?? []).map(({ id }) => id.trim()).filter(Boolean);

export const keyModelRows = (...lists: readonly (readonly string[])[]): KeyModelRow[] =>
  [...new Set(lists.flat())].map((id) => ({ id, lowerCaseId: id.toLowerCase() }));

type FoundModels = {
  shown: readonly KeyModelRow[];
  hiddenCount: number;
  /** The search text if it may be the id of an unlisted model, or "". */
  newModelId: string;
};

export function findModels(rows: readonly KeyModelRow[], search: string): FoundModels {
  const text = search.trim();
  const lowerCaseText = text.toLowerCase();
  const found = lowerCaseText ? rows.filter((row) => row.lowerCaseId.includes(lowerCaseText)) : rows;
  const isNew = MODEL_ID.test(text) && !found.some(({ id }) => id === text);
  return {
    shown: found.slice(0, MAX_SHOWN),
    hiddenCount: Math.max(0, found.length - MAX_SHOWN),
    newModelId: isNew ? text : '',
  };
}

/** `address` is that of a server of the user's own; null for known providers. */
export function keyFault(key: string, address: string | null): 'INVALID_URL' | 'INVALID_KEY' | null {
  if (address !== null && !ADDRESS.test(address)) return 'INVALID_URL';
  return !key || /\s/.test(key) ? 'INVALID_KEY' : null;
}
