import { byForeignSigns } from './falseSigns';
import { byLookAlikes } from './lookAlikeLetters';

/** What has one of these signs may be the rest of a tag, or of a script. */
const WORDS = '[^<>={}]*';
const SENTENCES = new RegExp(
  [
    `<!--${WORDS}--(?=>)`,
    `(?:^|>)${WORDS}(?=<|$)`,
    // What a tag says to people. Of other values each sign counts.
    `\\s(?:alt|title|placeholder|aria-label|(?:name|property)="[a-z:]*(?:description|title|keywords)" content)="[^"<>={}]*"`,
  ].join('|'),
  'g',
);

/**
 * All but what seems to open a tag or a comment, also one of a script: "/∗". The names of signs out of sight have such
 * brackets, too.
 */
const OF_SENTENCES = /[‹˂〈⟨＜﹤❮ᐸ](?!(?!U\+)[!！ǃ/a-z])|(?!(?<=\/)[∗⁎＊﹡٭✱／⁄∕╱⧸])[^\0-\x7f‹˂〈⟨＜﹤❮ᐸ]/gi;

/** They end before they seem to: what looks left out runs. */
const SHORT_COMMENTS = /<!--?-?>|--!>|<(?=\/!|!\s)/g;
/** Most of them are honest in other code, as "(?<!a)" and "<?php". */
const FALSE_COMMENTS = new RegExp(
  [
    '<!(?!--|doctype\\s+\\w+(?:\\s+(?:public|system)\\s+["\'][^<>]*)?\\s*>|\\[endif\\])',
    '</(?=[!?-])',
    '<\\?(?!xml\\s[\\w\\s.="-]*\\?>)',
    SHORT_COMMENTS.source,
  ].join('|'),
  'gi',
);

/** The rest of a tag, with brackets between its quotes. */
const TAG_END = `[^>=]*(?:=\\s*(?:"[^"]*(?:"|$)|'[^']*(?:'|$)|[^\\s>"'][^\\s>]*(?![^\\s>])|(?=>|$))[^>=]*)*(?:>|$)`;
/** Each a whole: no comment begins within it. */
const WHOLES = new RegExp(
  [
    '<!--(?:-?>|[^]*?(?:--!?>|$))',
    `<(script|style|title|textarea|noscript|noframes|noembed|iframe|xmp)(?=[\\s/>])${TAG_END}[^]*?(?:</\\1(?=[\\s/>])|$)`,
    `</?[a-z]${TAG_END}`,
    '</[^>]*',
  ].join('|'),
  'gi',
);

const marked = (signs: string): string => '‐'.repeat(signs.length);
const markedWithin = (whole: string): string => whole.charAt(0) + whole.slice(1).replace(/<!--/g, marked);

const asPlainWords = (sentences: string): string =>
  byLookAlikes(sentences)
    .map((part, place) => (place % 2 ? part : part.replace(OF_SENTENCES, 'x')))
    .join('');

/** The same text, cut where the parts of another one end. */
function cutAs(parts: readonly string[], text: string): string[] {
  let end = 0;
  return parts.map(({ length }) => {
    end += length;
    return text.slice(end - length, end);
  });
}

/** The lines in parts, as `byForeignSigns` has them. */
function inParts(lines: readonly string[], text: string, falseComments: RegExp): string[][] {
  const shown = text.replace(WHOLES, markedWithin).replace(falseComments, marked).split('\n');
  return lines.map((line, place) => cutAs(byForeignSigns(shown[place] ?? ''), line));
}

/** Sentences of a web page keep their quotes and dashes: those mislead only in tags, scripts and comments. */
export const byPageSigns = (lines: readonly string[]): string[][] =>
  inParts(lines, lines.join('\n').replace(SENTENCES, asPlainWords), FALSE_COMMENTS);

/** In a template, other code stands between the tags: each sign counts. */
export const byTemplateSigns = (lines: readonly string[]): string[][] =>
  inParts(lines, lines.join('\n'), SHORT_COMMENTS);
