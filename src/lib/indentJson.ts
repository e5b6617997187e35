import { parseJson } from './parseJson';

/** In characters. Longer ones would freeze a phone for seconds. */
const LONGEST = 300_000;
const PARTS = /"[^"\\]*(?:\\.[^"\\]*)*"|[[{]\s*[\]}]|[[{}\],:]|\s+/g;

/** One member a line. Numbers and repeated keys stay as they were written, which `JSON.stringify` would change. */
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
