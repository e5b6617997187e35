/** An "@" before the caret, and what was typed after it. */
export type AtTrigger = {
  /** Of the sign. */
  start: number;
  /** The caret. */
  end: number;
  query: string;
};

const AT_END = /(?:^|\s)[@＠]([^\s@＠]*)$/u;

export function parseAtTrigger(text: string, caret: number | null): AtTrigger | null {
  const end = Math.min(text.length, Math.max(0, caret ?? text.length));
  const [, query] = AT_END.exec(text.slice(0, end)) ?? [];
  return query === undefined ? null : { start: end - query.length - 1, end, query };
}

/** The text without the sign and the query, and where the caret stands then. */
export function stripAtTrigger(text: string, trigger: AtTrigger | null): { text: string; caret: number } {
  // The text may have changed since the trigger was found.
  if (!trigger || trigger.start < 0 || trigger.start > trigger.end || trigger.end > text.length)
    return { text, caret: text.length };
  const before = text.slice(0, trigger.start);
  const after = text.slice(trigger.end);
  const rest = before.endsWith(' ') && after.startsWith(' ') ? after.slice(1) : after;
  return { text: before + rest, caret: before.length };
}
