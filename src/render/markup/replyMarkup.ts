import { isRecord } from '@/lib/isRecord';

/** A tag of the reply markup with its content: `<qelmap>{"q": "…"}</qelmap>`. */
export type TagBlock = {
  name: string;
  attributes: string;
  start: number;
  end: number;
  /** Null without a closing tag: the block then ends with its line or with the text. */
  body: string | null;
};

type TagFilter = (name: string) => boolean;

const OPENING = /<(qel[a-z]+|sources|suggestions|note_suggestion)((?:\s[^<>]*)?)>/gi;
/** Tags that models also write in capitals. */
const CASE_INSENSITIVE_TAGS = new Set(['qelciteg', 'qelmap', 'qelskill']);

export const isProductTag: TagFilter = (name) => name.startsWith('qel');
/** Tags with common names, which may also appear in ordinary code. */
export const isCommonTag: TagFilter = (name) => !isProductTag(name);

type Span = { start: number; end: number };

/**
 * Finds closing tags. The last result is cached for each name, so that many unclosed tags don't search the
 * whole text again and again.
 */
function closingTagsOf(text: string) {
  const found = new Map<string, Span | null>();
  return (name: string, from: number): Span | null => {
    const known = found.get(name);
    if (known === null || (known && known.start >= from)) return known;
    const closing = new RegExp(`</${name}\\s*>`, CASE_INSENSITIVE_TAGS.has(name) ? 'gi' : 'g');
    closing.lastIndex = from;
    const match = closing.exec(text);
    const span = match && { start: match.index, end: match.index + match[0].length };
    found.set(name, span);
    return span;
  };
}

/**
 * Finds the tags whose name passes the filter; tags are never nested. In a live text, a tag without its
 * closing tag is still arriving and extends to the end of the text. In a finished text, such a tag is damaged
 * and extends to the end of its line.
 */
export function tagBlocks(
  text: string,
  filter: TagFilter = isProductTag,
  { live = false }: { live?: boolean } = {},
): TagBlock[] {
  const blocks: TagBlock[] = [];
  if (!text.includes('<')) return blocks;
  const closingTag = closingTagsOf(text);
  const opening = new RegExp(OPENING);

  for (let match = opening.exec(text); match; match = opening.exec(text)) {
    const [tag, written = '', attributes = ''] = match;
    const name = written.toLowerCase();
    if (!filter(name) || (name !== written && !CASE_INSENSITIVE_TAGS.has(name))) continue;

    const bodyStart = match.index + tag.length;
    const closing = closingTag(name, bodyStart);
    const body = closing && text.slice(bodyStart, closing.start);
    // When a second opening tag comes before the closing one, the first tag was never finished.
    const isComplete = body !== null && !body.includes(tag);
    const lineEnd = text.indexOf('\n', bodyStart);
    const incompleteEnd = (live && !closing) || lineEnd === -1 ? text.length : lineEnd;
    const end = closing && isComplete ? closing.end : incompleteEnd;
    blocks.push({
      name,
      attributes: attributes.trim(),
      start: match.index,
      end,
      body: isComplete ? body : null,
    });
    opening.lastIndex = end;
  }
  return blocks;
}

const FENCE_BEFORE = /(?<!`)(`{1,3})(?:json|xml|html)?[ \t]*(?:\r?\n)?[ \t]*$/i;
const FENCE_AFTER = /^[ \t]*(?:\r?\n)?[ \t]*(`{1,3})(?!`)/;
const MAX_WRAPPER_LENGTH = 40;

/** The service sometimes puts a tag into a code fence or a comment, which is removed with the tag. */
function withWrapper(text: string, { name, start, end, body }: TagBlock): Span {
  const before = text.slice(Math.max(0, start - MAX_WRAPPER_LENGTH), start);
  const after = text.slice(end, end + MAX_WRAPPER_LENGTH);
  const isComplete = body !== null;

  const comment = /<!--\s*$/.exec(before);
  const commentEnd = /^\s*-->/.exec(after);
  if (comment && (commentEnd || !isComplete))
    return { start: start - comment[0].length, end: end + (commentEnd?.[0].length ?? 0) };

  // Citations aren't wrapped: backticks beside one belong to code in the text.
  const fence = name === 'qelciteg' ? null : FENCE_BEFORE.exec(before);
  const fenceEnd = FENCE_AFTER.exec(after);
  if (fence && (fenceEnd ? fenceEnd[1] === fence[1] : !isComplete && end === text.length))
    return { start: start - fence[0].length, end: end + (fenceEnd?.[0].length ?? 0) };
  return { start, end };
}

/** Removes or replaces tags. When `replace` returns null, the tag stays in the text. */
export function replaceBlocks(
  text: string,
  filter: TagFilter,
  options: { live?: boolean; replace?: (block: TagBlock) => string | null } = {},
): string {
  const blocks = tagBlocks(text, filter, options);
  if (!blocks.length) return text;
  let result = '';
  let from = 0;
  for (const block of blocks) {
    const replacement = options.replace ? options.replace(block) : '';
    if (replacement === null) continue;
    const { start, end } = withWrapper(text, block);
    result += text.slice(from, Math.max(from, start)) + replacement;
    from = end;
  }
  return result + text.slice(from);
}

export function jsonBody(body: string | null): Record<string, unknown> | null {
  if (body === null) return null;
  try {
    const value: unknown = JSON.parse(body.trim());
    return isRecord(value) ? value : null;
  } catch {
    return null;
  }
}

/** "<" is escaped, so that a closing tag inside a text doesn't end the block. */
export const writeBlock = (name: string, body: object): string =>
  `<${name}>${JSON.stringify(body).replaceAll('<', '\\u003c')}</${name}>`;

const isWholeJson = (text: string) => jsonBody(text) !== null;

/** Repairs tags with a missing or wrong closing tag, such as `<qelmap>{…}</qelapp>`. */
export function healQelMarkers(text: string): string {
  if (!text.includes('<qel')) return text;
  let healed = '';
  let from = 0;
  for (const match of text.matchAll(/<(qel[a-z]+)>(?=\{)/g)) {
    const bodyStart = match.index + match[0].length;
    const next = text.indexOf('<', bodyStart);
    const beforeTag = text.slice(bodyStart, next === -1 ? text.length : next);
    const closing = `</${match[1]}>`;
    const anyClosing = next === -1 ? null : /^<\/qel[a-z]*>/.exec(text.slice(next, next + 40));

    if (anyClosing && beforeTag.endsWith('}')) {
      healed += text.slice(from, next) + closing;
      from = next + anyClosing[0].length;
      continue;
    }

    const lineEnd = text.indexOf('\n', bodyStart);
    const line = text.slice(bodyStart, lineEnd === -1 ? text.length : lineEnd);
    const bodyLength = line.slice(0, beforeTag.length).lastIndexOf('}') + 1;
    if (!bodyLength || line.includes('</qel', bodyLength)) continue;
    // The last line may still be growing, so its JSON must be complete.
    if (lineEnd === -1 && !isWholeJson(line.slice(0, bodyLength))) continue;
    healed += text.slice(from, bodyStart + bodyLength) + closing;
    from = bodyStart + bodyLength;
  }
  return healed + text.slice(from);
}
