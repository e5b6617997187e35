import { clamp } from '@/lib/clamp';

/** In "draw @ima", `start` is 5, `end` is 9 and `query` is "ima". */
export type AtTrigger = {
  start: number;
  end: number;
  query: string;
};

// An "@" counts after a space, and after Chinese or Japanese characters, which are written without spaces and
// don't occur in email addresses.
const AT_END = /(?:^|[\s\u3000-\u30ff\u3400-\u9fff\uff01-\uff1f])[@＠]([^\s@＠]*)$/u;

export function parseAtTrigger(text: string, caret: number | null): AtTrigger | null {
  const end = clamp(caret ?? text.length, 0, text.length);
  const [, query] = AT_END.exec(text.slice(0, end)) ?? [];
  return query === undefined ? null : { start: end - query.length - 1, end, query };
}

/** Returns the text without the "@" and the query, and the new index of the caret. */
export function stripAtTrigger(text: string, trigger: AtTrigger | null): { text: string; caret: number } {
  // The text may have changed since the "@" was found.
  if (!trigger || trigger.start < 0 || trigger.start > trigger.end || trigger.end > text.length)
    return { text, caret: text.length };
  const before = text.slice(0, trigger.start);
  const after = text.slice(trigger.end);
  const hasTwoSpaces = before.endsWith(' ') && after.startsWith(' ');
  return { text: before + (hasTwoSpaces ? after.slice(1) : after), caret: before.length };
}
