import type { ToolRow } from '@/conversations/reply/toolRows';
import { type Fields, isRecord } from '@/lib/isRecord';
import { parseMaybeJson, toolName } from '../steps/rows/toolInput';

/** What a step was given or gave back: a record, or one written as JSON, as saved replies hold it. */
export function payloadOf(value: unknown): Fields | null {
  const read = parseMaybeJson(value);
  return isRecord(read) ? read : null;
}

export const isStepOf = (step: ToolRow, tool: string) => toolName(step) === tool;
