import type { ToolRow } from '@/conversations/reply/toolRows';
import { type Fields, isRecord } from '@/lib/isRecord';
import { memoize } from '@/lib/memoize';
import { parseJson } from '@/lib/parseJson';

const NO_FIELDS: Fields = {};

/** The records and lists that steps carry, also those written as JSON; undefined for plain texts. */
export function parseMaybeJson(value: unknown): object | undefined {
  if (typeof value === 'object') return value ?? undefined;
  const text = String(value ?? '').trim();
  const parsed = text.startsWith('{') || text.startsWith('[') ? parseJson(text) : undefined;
  return typeof parsed === 'object' ? (parsed ?? undefined) : undefined;
}

/** What a step was asked to do. Read once for each step: inputs and outputs may be long. */
export const toolInput = memoize((row: ToolRow) => parseMaybeJson(row.input));
const toolOutput = memoize((row: ToolRow) => parseMaybeJson(row.output));

/** Whether the server keeps back what a step was given or gave back: that is unknown then, not empty. */
export function isLeftOut(row: ToolRow, part: 'input' | 'output'): boolean {
  const read = part === 'input' ? toolInput : toolOutput;
  return row.detailsOmitted === true || (row.detailsDeferred === true && !read(row));
}

/** The same as fields; a step without readable ones has none. */
export const fieldsOf = (value: unknown): Fields => (isRecord(value) ? value : NO_FIELDS);
export const inputFields = (row: ToolRow): Fields => fieldsOf(toolInput(row));
export const outputFields = (row: ToolRow): Fields => fieldsOf(toolOutput(row));

export const filledText = (value: unknown): string => (typeof value === 'string' ? value.trim() : '');

/** Ids and names that may also come as numbers; "" for anything that is no single word. */
export const plainText = (value: unknown): string =>
  typeof value === 'number' ? String(value) : filledText(value);
export const plainTexts = (value: unknown): readonly string[] =>
  Array.isArray(value) ? value.map(plainText).filter(Boolean) : [];

export const positive = (value: unknown): number => (typeof value === 'number' && value > 0 ? value : 0);

/** The first of the named members that says something. */
export function firstString(value: unknown, keys: readonly string[]): string {
  if (!isRecord(value)) return '';
  for (const key of keys) {
    const text = filledText(value[key]);
    if (text) return text;
  }
  return '';
}

/** The name by which everything about a step is looked up. */
export const toolName = (row: ToolRow): string => row.public_name || row.name;
