export const STOP_MARK = '*[User stopped]*';
export const FAILURE_MARK = '*[Reply failed]*';

/** What may follow the last line of a reply: sources, suggestions, cards and steps. */
const NO_WORDS =
  /\[TOOL_MARKER:[^[\]]+\]|\[图表\s*\d+\s*\]|<!--.*?-->|<(sources|suggestions|note_suggestion|qel[a-z]+)>(?:(?!<\1>).)*?<\/\1>/gs;

/** Returns the text without the mark, or null if the mark isn't its last line. */
export function textWithoutMark(text: string, mark: string): string | null {
  const place = text.lastIndexOf(mark);
  if (place < 0) return null;
  const behind = text.slice(place + mark.length).trim();
  if (behind.replace(NO_WORDS, '').trim()) return null;
  const before = text.slice(0, place);
  const above = before.trimEnd();
  if (above && !before.slice(above.length).includes('\n')) return null;
  return [above, behind].filter(Boolean).join('\n\n');
}

export const isStoppedReply = (text = ''): boolean => textWithoutMark(text, STOP_MARK) !== null;

export const withoutStopMark = (text = ''): string => textWithoutMark(text, STOP_MARK) ?? text;
