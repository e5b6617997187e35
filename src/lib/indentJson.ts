import { parseJson } from './parseJson';

/** In characters. Formatting longer texts would freeze a phone for seconds. */
const LONGEST = 300_000;
const PARTS = /"[^"\\]*(?:\\.[^"\\]*)*"|[[{]\s*[\]}]|[[{}\],:]|\s+/g;

/** Unlike `JSON.stringify`, keeps large numbers and repeated keys as they were written. */
export function indentJson(json: string): string {
  if (json.length > LONGEST || parseJson(json) === undefined) return json;
  let indent = '\n';
  return json.replace(PARTS, (part) => {
    if (part === '{' || part === '[') {
      indent += '  ';
      return part + indent;
    }
    if (part === '}' || part === ']') {
      indent = indent.slice(0, -2);
      return indent + part;
    }
    if (part === ',') return part + indent;
    if (part === ':') return ': ';
    return part.startsWith('"') ? part : part.trim().replace(/\s/g, '');
  });
}
