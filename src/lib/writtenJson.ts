import { createScanner } from 'jsonc-parser';
import { CLOSES, COLON, COMMA, END, OPENS, STRING } from './jsonTokens';

/** A value as it was written. Read as a number, an id of many digits would be another one. */
export class WrittenJson {
  constructor(readonly source: string) {}
}

/** One member of a record that is written as JSON. */
export function writtenMember(json: string, name: string): WrittenJson | undefined {
  const scanner = createScanner(json, true);
  let depth = 0;
  let key = '';
  let from: number | null = null;
  let found: string | undefined;
  for (let kind: number = scanner.scan(); kind !== END; kind = scanner.scan()) {
    if (OPENS.includes(kind)) depth += 1;
    if (depth === 1) {
      const at = scanner.getTokenOffset();
      if (from !== null && (kind === COMMA || CLOSES.includes(kind))) {
        found = json.slice(from, at).trim();
        from = null;
      } else if (kind === STRING) key = scanner.getTokenValue();
      else if (kind === COLON && key === name) from = at + 1;
    }
    if (CLOSES.includes(kind)) depth -= 1;
  }
  return found === undefined ? undefined : new WrittenJson(found);
}
