// The server writes these marks below the text of a reply.

export const STOP_MARK = '*[User stopped]*';
export const FAILURE_MARK = '*[Reply failed]*';

/** What may follow the last line of a reply: sources, suggestions, cards and steps. */
const NON_TEXT_PARTS =
  /\[TOOL_MARKER:[^[\]]+\]|\[图表\s*\d+\s*\]|<!--.*?-->|<(sources|suggestions|note_suggestion|qel[a-z]+)>(?:(?!<\1>).)*?<\/\1>/gs;

/** Returns the text without the mark, or null if the mark isn't its last line. */
export function textWithoutMark(text: string, mark: string): string | null {
  const markIndex = text.lastIndexOf(mark);
  if (markIndex < 0) return null;
  const after = text.slice(markIndex + mark.length).trim();
  if (after.replace(NON_TEXT_PARTS, '').trim()) return null;
  const before = text.slice(0, markIndex);
  const textAbove = before.trimEnd();
  const beginsLine = !textAbove || before.slice(textAbove.length).includes('\n');
  if (!beginsLine) return null;
  return [textAbove, after].filter(Boolean).join('\n\n');
}

export const isStoppedReply = (text = ''): boolean => textWithoutMark(text, STOP_MARK) !== null;

export const withoutStopMark = (text = ''): string => textWithoutMark(text, STOP_MARK) ?? text;
