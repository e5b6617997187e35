import { isClassicUuid } from '@/lib/isUuid';
import { jsonBody, tagBlocks } from './replyMarkup';

export const CITE_SCHEME = 'qelcite://';

export const isCitationArtifactId = (text: string): boolean => isClassicUuid(text);

const isCitation = (name: string) => name === 'qelciteg';
const CITATION_TAG = '<qelciteg>';

export function citationNodeId(body: string | null): string {
  const id = jsonBody(body)?.id;
  return typeof id === 'string' && isCitationArtifactId(id) ? id : '';
}

/** Markdown needs some text in a link: an invisible character. */
const linkTo = (ids: readonly string[]) => (ids.length ? `[\u200b](${CITE_SCHEME}${ids.join(',')})` : '');

const isSpaceOrTab = (sign: string | undefined) => sign === ' ' || sign === '\t';

/**
 * Citations are attached to the words before them, at most one line break away. Returns where those words
 * end. After a table cell or a code fence, a citation stays where it is.
 */
function endOfWordsBefore(text: string, tagStart: number): number {
  let end = tagStart;
  while (isSpaceOrTab(text[end - 1])) end -= 1;
  if (text[end - 1] === '\n') end -= 1;
  while (isSpaceOrTab(text[end - 1])) end -= 1;
  return end && !'\n|`'.includes(text[end - 1] ?? '') ? end : tagStart;
}

/** Turns neighbouring citation tags into one link, which the views replace by chips. */
export function citationLinks(text: string): string {
  if (!text.includes(CITATION_TAG)) return text;
  let result = '';
  let from = 0;
  let linkedIds: string[] = [];
  for (const { start, end, body } of tagBlocks(text, isCitation)) {
    const wordsEnd = endOfWordsBefore(text, start);
    const followsCitation = wordsEnd === from;
    if (!followsCitation) {
      result += linkTo(linkedIds) + text.slice(from, wordsEnd);
      linkedIds = [];
    }
    const id = citationNodeId(body);
    if (id && !linkedIds.includes(id)) linkedIds.push(id);
    from = end;
  }
  return result + linkTo(linkedIds) + text.slice(from);
}

export type CitationKey = {
  /** The cited artifacts. */
  ids: string[];
  /** Index of one chip, if the link shows several; null for the whole link. */
  row: number | null;
};

/** Reads "ID,ID", the part of a citation link after its scheme, or "ID,ID#ROW", the key of one of its chips. */
export function parseCitationKey(key: string): CitationKey {
  const [ids = '', row = ''] = key.split('#');
  return {
    ids: [...new Set(ids.split(',').filter(isCitationArtifactId))],
    row: /^\d+$/.test(row) ? Number(row) : null,
  };
}
