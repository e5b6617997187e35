import type { ModelKey } from '@/conversations/model-keys/useModelKeys';

export const MOST_SHOWN = 80;
const MODEL_ID = /^[A-Za-z0-9@][A-Za-z0-9._:/@+-]{1,199}$/;
const ADDRESS = /^https:\/\/\S+$/i;

type KeyModelRow = { id: string; folded: string };

export const modelIds = (models: ModelKey['models']): string[] =>
  (models ?? []).map(({ id }) => id.trim()).filter(Boolean);

export const keyModelRows = (...lists: readonly (readonly string[])[]): KeyModelRow[] =>
  [...new Set(lists.flat())].map((id) => ({ id, folded: id.toLowerCase() }));

type FoundModels = {
  shown: readonly KeyModelRow[];
  more: number;
  /** The search text if it may be the id of an unlisted model, or "". */
  typed: string;
};

export function findModels(rows: readonly KeyModelRow[], search: string): FoundModels {
  const text = search.trim();
  const folded = text.toLowerCase();
  const found = folded ? rows.filter((row) => row.folded.includes(folded)) : rows;
  const isNew = MODEL_ID.test(text) && !found.some(({ id }) => id === text);
  return {
    shown: found.slice(0, MOST_SHOWN),
    more: Math.max(0, found.length - MOST_SHOWN),
    typed: isNew ? text : '',
  };
}

export function keyFault(key: string, address: string | null): 'INVALID_URL' | 'INVALID_KEY' | null {
  if (address !== null && !ADDRESS.test(address)) return 'INVALID_URL';
  return !key || /\s/.test(key) ? 'INVALID_KEY' : null;
}
