import { isClassicUuid } from '@/lib/isUuid';
import { jsonBody, tagBlocks } from './replyMarkup';

export const CITE_SCHEME = 'qelcite://';

export const isCitationArtifactId = (text: string): boolean => isClassicUuid(text);

const isCitation = (name: string) => name === 'qelciteg';
const HAS_CITATION = '<qelciteg>';

export function citationNodeId(body: string | null): string {
  const id = jsonBody(body)?.id;
  return typeof id === 'string' && isCitationArtifactId(id) ? id : '';
}

const linkTo = (ids: readonly string[]) => (ids.length ? `[\u200b](${CITE_SCHEME}${ids.join(',')})` : '');

const isBlank = (sign: string | undefined) => sign === ' ' || sign === '\t';

/**
 * Citations are attached to the words before them, at most one line break away. Returns where those words
 * end. After a table cell or a code fence, a citation stays where it is.
 */
function endOfWordsBefore(text: string, group: number): number {
  let end = group;
  while (isBlank(text[end - 1])) end -= 1;
  if (text[end - 1] === '\n') end -= 1;
  while (isBlank(text[end - 1])) end -= 1;
  return end && !'\n|`'.includes(text[end - 1] ?? '') ? end : group;
}

/** Turns neighbouring citation tags into one link, which the views replace by chips. */
export function citationLinks(text: string): string {
  if (!text.includes(HAS_CITATION)) return text;
  let result = '';
  let from = 0;
  let run: string[] = [];
  let runEnd = -1;
  for (const { start, end, body } of tagBlocks(text, isCitation)) {
    const wordsEnd = endOfWordsBefore(text, start);
    if (wordsEnd !== runEnd) {
      result += linkTo(run) + text.slice(from, wordsEnd);
      run = [];
    }
    const id = citationNodeId(body);
    if (id && !run.includes(id)) run.push(id);
    from = end;
    runEnd = end;
  }
  return result + linkTo(run) + text.slice(from);
}

export type CitationKey = { ids: string[]; row: number | null };

/** `ids`: the cited artifacts. `row`: which of several chips the link belongs to; null for a single one. */
export function parseCitationKey(key: string): CitationKey {
  const [ids = '', row = ''] = key.split('#');
  return {
    ids: [...new Set(ids.split(',').filter(isCitationArtifactId))],
    row: /^\d+$/.test(row) ? Number(row) : null,
  };
}
