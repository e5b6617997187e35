/** The last line of a reply that the user stopped, saved ones included. */
export const STOP_MARK = '*[User stopped]*';
/** The last line of a reply that failed, as the server saves it. */
export const FAILURE_MARK = '*[Reply failed]*';

/** The text above the mark; null where the mark isn't its last line, but only spoken of. */
export function textAboveMark(text: string, mark: string): string | null {
  const whole = text.trimEnd();
  if (!whole.endsWith(mark)) return null;
  const before = whole.slice(0, -mark.length);
  const above = before.trimEnd();
  return above && !before.slice(above.length).includes('\n') ? null : above;
}

/** What a reply says, without the mark of the stop. */
export const saidInReply = (text = ''): string => textAboveMark(text, STOP_MARK) ?? text;
