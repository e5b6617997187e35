/** Stands for the "<" of a tag that is no markup, while the others are read. */
const SPOKEN = '\ue132';

const BLANK_LINE = /\n[ \t]*\n/g;
const isBlank = (sign: string | undefined) => sign === ' ' || sign === '\t';
const isEdge = (sign: string | undefined) => sign === undefined || sign === '\n';

function isAlone(text: string, start: number, end: number): boolean {
  let before = start - 1;
  let after = end;
  while (isBlank(text[before])) before -= 1;
  while (isBlank(text[after])) after += 1;
  return isEdge(text[before]) && isEdge(text[after]);
}

/** Blanks around a tag and a word before it: "the <b> tag". */
const isWord = (text: string, tag: string, start: number, end: number) =>
  /^<\w+>$/.test(tag) &&
  isBlank(text[end]) &&
  isBlank(text[start - 1]) &&
  !isEdge(text[start - 2]) &&
  text[start - 2] !== '>';

/**
 * Hides the tags that a text only speaks of. Markup comes in pairs within a paragraph, or on a line of its own; in a
 * live text the end of the last pair may still come. `tags` finds the names that matter, with the slash before them.
 */
export function hideSpokenTags(text: string, tags: RegExp, live: boolean): string {
  const spoken: number[] = [];
  const open = new Map<string, (number | null)[]>();
  let paragraphEnd = 0;
  const endParagraph = () => {
    for (const starts of open.values()) spoken.push(...starts.filter((start) => start !== null));
    open.clear();
  };

  for (const { 0: tag, 1: slash, 2: written = '', index } of text.matchAll(tags)) {
    if (index >= paragraphEnd) {
      endParagraph();
      BLANK_LINE.lastIndex = index;
      paragraphEnd = BLANK_LINE.exec(text)?.index ?? text.length;
    }
    const end = index + tag.length;
    const name = written.toLowerCase();
    const starts = open.get(name) ?? [];
    if (slash) {
      if (starts.pop() === undefined && !isAlone(text, index, end)) spoken.push(index);
    } else if (isWord(text, tag, index, end)) spoken.push(index);
    else {
      starts.push(isAlone(text, index, end) ? null : index);
      open.set(name, starts);
    }
  }
  if (!live || paragraphEnd < text.length) endParagraph();
  if (!spoken.length) return text;

  let result = '';
  let from = 0;
  for (const place of spoken.sort((a, b) => a - b)) {
    result += text.slice(from, place) + SPOKEN;
    from = place + 1;
  }
  return result + text.slice(from);
}

export const showSpokenTags = (text: string): string => text.replaceAll(SPOKEN, '<');
