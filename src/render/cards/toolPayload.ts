import type { ToolRow } from '@/conversations/transcript/toolRows';
import { isRecord } from '@/lib/isRecord';

export type Payload = Readonly<Record<string, unknown>>;

/** What a step was given or gave back: a record, or one written as JSON, as saved replies hold it. */
export function payloadOf(value: unknown): Payload | null {
  if (isRecord(value)) return value;
  if (typeof value !== 'string') return null;
  try {
    const read: unknown = JSON.parse(value);
    return isRecord(read) ? read : null;
  } catch {
    return null;
  }
}

export const isStepOf = (step: ToolRow, tool: string) => (step.public_name || step.name) === tool;
