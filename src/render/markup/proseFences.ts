import { fences } from './codeParts';

const PROSE_LANGUAGES = new Set(['', 'text', 'txt', 'plain', 'plaintext', 'markdown', 'md', 'none']);

const CODE_SIGNS = [
  /^\s*[[{]/,
  /[{};][^\S\n]*$/m,
  /<\/?[a-z][^<>]*>/i,
  /=>|->|::|\+=|-=|==|!=|&&|\|\|/,
  /^[^\S\n]*(?:function|const|let|var|class|import|export|public|private|protected|static|def|return|print|echo|package|func|fn|using|namespace|#include|#define|SELECT|INSERT|UPDATE|DELETE|CREATE|ALTER)\b/im,
  /^[^\S\n]*(?:\$|>>>|#!|\/\/|\/\*)/m,
  /[\u2500-\u259f]/,
  // Formulas in a code block are meant to be copied as they are.
  /\$[^\s$][^$\n]*\$|\\[a-z]{2,}/i,
  /\t/,
  /\S {3,}\S/,
  /^ {4,}\S/m,
];

/** The closing fence may follow the last words on the same line. */
const TICKS_AT_LINE_END = /(`{3,})[ \t]*$/gm;

const looksLikeCode = (body: string) => CODE_SIGNS.some((sign) => sign.test(body));

/** Models sometimes put ordinary text into a code block: removes the fences around it. */
export function unwrapProseFences(text: string): string {
  if (!text.includes('```')) return text;
  let result = '';
  let from = 0;
  for (const { start, end, info, marker, bodyStart, bodyEnd, closed } of fences(text)) {
    const [language = ''] = info.toLowerCase().split(/\s/);
    const isTopLevel = /^[ \t]{0,3}`/.test(text.slice(start, start + 4));
    if (!isTopLevel || !PROSE_LANGUAGES.has(language)) continue;

    const block = text.slice(bodyStart, end);
    const closingTicks = [...block.matchAll(TICKS_AT_LINE_END)].find(([, run]) => run === marker);
    if (!closingTicks) continue;
    const closingStart = bodyStart + closingTicks.index;
    const body = text.slice(bodyStart, closed ? Math.min(bodyEnd, closingStart) : closingStart);
    if (looksLikeCode(body)) continue;
    result += text.slice(from, start) + body;
    from = closingStart + closingTicks[0].length;
  }
  return result + text.slice(from);
}
