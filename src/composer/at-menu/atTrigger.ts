import { within } from '@/lib/within';
/** An "@" before the caret, and what was typed after it. */
export type AtTrigger = {
  /** Of the sign. */
  start: number;
  /** The caret. */
  end: number;
  query: string;
};

// Chinese and Japanese put no space between words, and no address has such letters before its sign.
const AT_END = /(?:^|[\s\u3000-\u30ff\u3400-\u9fff\uff01-\uff1f])[@＠]([^\s@＠]*)$/u;

export function parseAtTrigger(text: string, caret: number | null): AtTrigger | null {
  const end = within(caret ?? text.length, 0, text.length);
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
