import { parseJson } from './parseJson';

/** In characters. Formatting longer texts would freeze a phone for seconds. */
const MAX_LENGTH = 300_000;
/** Strings, empty objects and arrays, punctuation, and white space. Numbers and words stay as they are. */
const TOKENS = /"[^"\\]*(?:\\.[^"\\]*)*"|[[{]\s*[\]}]|[[{}\],:]|\s+/g;

/** Unlike `JSON.stringify`, keeps large numbers and repeated keys as they were written. */
export function indentJson(json: string): string {
  if (json.length > MAX_LENGTH || parseJson(json) === undefined) return json;
  let indent = '\n';
  return json.replace(TOKENS, (token) => {
    if (token === '{' || token === '[') {
      indent += '  ';
      return token + indent;
    }
    if (token === '}' || token === ']') {
      indent = indent.slice(0, -2);
      return indent + token;
    }
    if (token === ',') return token + indent;
    if (token === ':') return ': ';
    if (token.startsWith('"')) return token;
    // White space disappears, and "{ }" becomes "{}".
    return token.replace(/\s/g, '');
  });
}
