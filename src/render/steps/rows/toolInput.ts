import type { ToolRow } from '@/conversations/reply/toolRows';
import { type Fields, isRecord } from '@/lib/isRecord';
import { memoize } from '@/lib/memoize';
import { parseJson } from '@/lib/parseJson';

const NO_FIELDS: Fields = {};

/** Inputs and outputs come as objects or as JSON text; undefined for any other text. */
export function parseMaybeJson(value: unknown): object | undefined {
  if (typeof value === 'object') return value ?? undefined;
  const text = String(value ?? '').trim();
  const parsed = text.startsWith('{') || text.startsWith('[') ? parseJson(text) : undefined;
  return typeof parsed === 'object' ? (parsed ?? undefined) : undefined;
}

export const toolInput = memoize((row: ToolRow) => parseMaybeJson(row.input));
const toolOutput = memoize((row: ToolRow) => parseMaybeJson(row.output));

/** Whether the server has left out a step's input or output. The value is then unknown, not empty. */
export function isLeftOut(row: ToolRow, part: 'input' | 'output'): boolean {
  const read = part === 'input' ? toolInput : toolOutput;
  return row.detailsOmitted === true || (row.detailsDeferred === true && !read(row));
}

export const fieldsOf = (value: unknown): Fields => (isRecord(value) ? value : NO_FIELDS);
export const inputFields = (row: ToolRow): Fields => fieldsOf(toolInput(row));
export const outputFields = (row: ToolRow): Fields => fieldsOf(toolOutput(row));

export const filledText = (value: unknown): string => (typeof value === 'string' ? value.trim() : '');

export const textOrNumber = (value: unknown): string =>
  typeof value === 'number' ? String(value) : filledText(value);
export const textsOrNumbers = (value: unknown): readonly string[] =>
  Array.isArray(value) ? value.map(textOrNumber).filter(Boolean) : [];

export const positiveNumber = (value: unknown): number =>
  typeof value === 'number' && value > 0 ? value : 0;

export function firstString(value: unknown, keys: readonly string[]): string {
  if (!isRecord(value)) return '';
  for (const key of keys) {
    const text = filledText(value[key]);
    if (text) return text;
  }
  return '';
}

export const toolName = (row: ToolRow): string => row.public_name || row.name;
