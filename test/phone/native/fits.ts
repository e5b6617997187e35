import type { Takes } from '../declarations/declarations';

export const isBadNumber = (value: unknown) => typeof value === 'number' && !Number.isFinite(value);

export const isRecord = (value: unknown): value is Readonly<Record<string, unknown>> =>
  typeof value === 'object' && value !== null;

/** Whether the native side would accept the value. */
export function fits(value: unknown, { kind, optional, hasDefault, options, of, fields }: Takes): boolean {
  if (value === null || value === undefined) return !!optional || (value === undefined && !!hasDefault);
  if (options && !options.some((option) => option === value)) return false;
  switch (kind) {
    case 'anything':
      return true;
    case 'text':
      return typeof value === 'string';
    case 'number':
      return typeof value === 'number' && !Number.isNaN(value);
    case 'whole':
      return typeof value === 'number' && value % 1 === 0;
    case 'boolean':
    case 'function':
      return typeof value === kind;
    case 'list':
      return Array.isArray(value) && (!of || value.every((item) => fits(item, of)));
    case 'record':
      return (
        isRecord(value) && Object.entries(fields ?? {}).every(([name, field]) => fits(value[name], field))
      );
  }
}

const LONGEST = 300;

export function asText(value: unknown): string {
  const named = (_: string, part: unknown) =>
    typeof part === 'function' || part === undefined || isBadNumber(part)
      ? `(${typeof part} ${part})`.slice(0, 40)
      : part;
  try {
    return JSON.stringify(value, named).slice(0, LONGEST);
  } catch {
    return String(value);
  }
}
