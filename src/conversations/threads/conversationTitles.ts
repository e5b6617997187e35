import { createEvent } from '@/lib/event';
import type { ThreadItem, ThreadsPage } from './threadRecords';

/** How long a title is remembered: longer than any request for the thread list takes. */
const SEEN_TITLE_MS = 120_000;

type SeenTitle = { title: string; mark: number; at: number };

type ConversationTitleChange = {
  conversationId: string;
  title: string;
  /** Whether a person has set the title, here or on another device. */
  manual: boolean;
};

export const CONVERSATION_TITLE_EVENT = createEvent<[change: ConversationTitleChange]>();

/** Conversations that the user has renamed since the app was started, which get no automatic titles. */
const namedByUser = new Set<string>();
/** Titles that arrived as events. A list that was requested earlier still has the old ones. */
const seenTitles = new Map<string, SeenTitle>();
let latestMark = 0;

export function markConversationTitleManual(conversationId: string) {
  const id = conversationId.trim();
  if (id) namedByUser.add(id);
}

/** Called after renaming has failed, so that automatic titles apply again. */
export const clearConversationTitleFence = (conversationId: string) => {
  namedByUser.delete(conversationId.trim());
};

export function canApplyConversationTitle(conversationId: string, manual = false): boolean {
  const id = conversationId.trim();
  return id !== '' && (manual || !namedByUser.has(id));
}

export function noteConversationTitle(conversationId: string, title: string) {
  const id = conversationId.trim();
  const text = title.trim();
  if (!id || !text) return;
  latestMark += 1;
  seenTitles.set(id, { title: text, mark: latestMark, at: Date.now() });
}

/** Call before a list request, and pass the result to `withSeenTitles`. */
export const threadsTitleMark = () => latestMark;

/** Applies all titles that arrived after the list was requested. */
export function withSeenTitles(page: ThreadsPage, mark: number): ThreadsPage {
  const oldest = Date.now() - SEEN_TITLE_MS;
  for (const [id, { at }] of seenTitles) if (at < oldest) seenTitles.delete(id);
  if (!seenTitles.size) return page;
  return retitled(page, (thread) => {
    const seen = seenTitles.get(String(thread.id).trim());
    return seen && seen.mark > mark ? seen.title : null;
  });
}

export const withThreadTitle = <Page extends ThreadsPage | undefined>(
  page: Page,
  conversationId: string,
  title: string,
): Page | ThreadsPage =>
  page && retitled(page, (thread) => (String(thread.id) === conversationId ? title : null));

/** Rooms are left out, because a room may have the same id as a conversation. */
function retitled(page: ThreadsPage, titleFor: (thread: ThreadItem) => string | null): ThreadsPage {
  let changed = false;
  const threads = page.threads.map((thread) => {
    const title = thread.kind === 'room' ? null : titleFor(thread);
    if (title === null || title === thread.title) return thread;
    changed = true;
    return { ...thread, title };
  });
  return changed ? { ...page, threads } : page;
}
