import type { ToolRow } from '@/conversations/reply/toolRows';
import { type Fields, isRecord } from '@/lib/isRecord';
import { parseMaybeJson, toolName } from '../steps/rows/toolInput';

/** A step's input or output as a record. Saved replies hold it as JSON text. */
export function payloadOf(value: unknown): Fields | null {
  const read = parseMaybeJson(value);
  return isRecord(read) ? read : null;
}

export const isStepOf = (step: ToolRow, tool: string) => toolName(step) === tool;
