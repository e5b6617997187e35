/*
 * Gathers found messages into one group per chat and prepares the texts for its head. Groups and
 * their hits keep the order of the input, and the first hit supplies the title, the date and the
 * kind of the whole group. `shownHits` then picks the lines to draw.
 */
import type { Conversation } from '@/api/records/conversation';
import { assistantChatTitle } from '@/chat/requests/chatTitles';
import { formatChatTime } from '@/i18n/dateLabels';
import { dayName, daysSince } from '@/i18n/days';
import type { UiLanguage } from '@/i18n/languages';
import type { Translate } from '@/i18n/translation';
import { parseTs } from '@/lib/timestamps';
import { plainWords } from '@/render/plain-text/plainWords';

export type ChatHitGroup = {
  key: string;
  title: string;
  isRoutine: boolean;
  isWithFriend: boolean;
  /** The number of hits and the date of the first. */
  meta: string;
  hits: readonly [Conversation, ...Conversation[]];
};

/** Chats with these contexts belong to a page of the app; users don't know them as chats. */
const HIDDEN_CONTEXTS: readonly (string | null)[] = [
  'apps_manager',
  'files_manager',
  'today_discover',
  'today_calendar',
];

/** The server's title of the main conversation, if it sends one. */
const ASSISTANT_TITLE = 'AI 助手';

const FOLDED_HITS = 3;

/**
 * The time if it was today, otherwise the day's name; empty if the value can't be read as a time.
 */
export function searchDay(value: unknown, language: UiLanguage): string {
  const time = parseTs(value);
  if (!time) return '';
  return daysSince(time) === 0 ? formatChatTime(time, language) : dayName(time, language);
}

/**
 * The matching message's time if known, otherwise the chat's creation.
 */
export const hitTime = ({ match_time, created_at }: Conversation) => match_time ?? created_at;

function titleOf({ kind, title: given }: Conversation, t: Translate): string {
  const title = given?.trim() ?? '';
  if (kind === 'ai' || title === ASSISTANT_TITLE) return assistantChatTitle(title, t('drawer.assistant'));
  return plainWords(title) || t('drawer.newChat');
}

export function chatHitGroups(
  found: readonly Conversation[],
  t: Translate,
  language: UiLanguage,
): ChatHitGroup[] {
  const groups = new Map<string, [Conversation, ...Conversation[]]>();
  for (const hit of found) {
    if (HIDDEN_CONTEXTS.includes(hit.context_kind)) continue;
    // The kind is part of the key, so that a room and a chat with the same id stay apart. A hit
    // without a kind counts as a chat.
    const key = `${hit.kind || 'chat'}:${hit.id}`;
    const group = groups.get(key);
    if (group) group.push(hit);
    else groups.set(key, [hit]);
  }
  return Array.from(groups, ([key, hits]) => {
    const [first] = hits;
    // The server may know of more hits than it sent: 4 received and 12 reported gives 12. A count
    // of 1 isn't shown.
    const count = Math.max(hits.length, first.conversation_hits ?? 0);
    const meta = [count > 1 ? t('search.hits', { count }) : '', searchDay(hitTime(first), language)];
    return {
      key,
      hits,
      title: titleOf(first, t),
      isRoutine: first.context_kind === 'routine_run',
      isWithFriend: first.kind === 'room',
      meta: meta.filter(Boolean).join(' · '),
    };
  });
}

/** `more` counts the messages that are hidden until the group is unfolded. */
export function shownHits({ hits }: ChatHitGroup, isUnfolded: boolean) {
  const lines = (isUnfolded ? hits : hits.slice(0, FOLDED_HITS)).filter(
    ({ excerpt, snippet }) => excerpt || snippet,
  );
  // A chat found by its title alone has no lines and so no button. With 5 hits `more` is 2, folded
  // or not.
  return { lines, more: lines.length ? Math.max(0, hits.length - FOLDED_HITS) : 0 };
}
