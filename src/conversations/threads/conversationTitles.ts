import { createEvent } from '@/lib/event';
import type { ThreadItem, ThreadsPage } from './threadRecords';

/** Longer than any request for the thread list takes. */
const REMEMBERED_MS = 120_000;

/** Later titles have higher numbers. */
type ReportedTitle = { title: string; number: number; at: number };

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
const reportedTitles = new Map<string, ReportedTitle>();
let lastNumber = 0;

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
  lastNumber += 1;
  reportedTitles.set(id, { title: text, number: lastNumber, at: Date.now() });
}

/** The number of the latest title. Call this before a list request, and pass the result to `withSeenTitles`. */
export const threadsTitleMark = () => lastNumber;

/** Applies all titles that arrived after the list was requested. */
export function withSeenTitles(page: ThreadsPage, titleMark: number): ThreadsPage {
  const oldest = Date.now() - REMEMBERED_MS;
  for (const [id, { at }] of reportedTitles) if (at < oldest) reportedTitles.delete(id);
  if (!reportedTitles.size) return page;
  return withTitles(page, (thread) => {
    const reported = reportedTitles.get(String(thread.id).trim());
    return reported && reported.number > titleMark ? reported.title : null;
  });
}

export const withThreadTitle = <Page extends ThreadsPage | undefined>(
  page: Page,
  conversationId: string,
  title: string,
): Page | ThreadsPage =>
  page && withTitles(page, (thread) => (String(thread.id) === conversationId ? title : null));

/** Rooms are left out, because a room may have the same id as a conversation. */
function withTitles(page: ThreadsPage, titleFor: (thread: ThreadItem) => string | null): ThreadsPage {
  let changed = false;
  const threads = page.threads.map((thread) => {
    const title = thread.kind === 'room' ? null : titleFor(thread);
    if (title === null || title === thread.title) return thread;
    changed = true;
    return { ...thread, title };
  });
  return changed ? { ...page, threads } : page;
}
