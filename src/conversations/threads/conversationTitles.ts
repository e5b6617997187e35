import { createEvent } from '@/lib/event';
import type { ThreadItem, ThreadsPage } from './threadRecords';

/** Longer than any read of the thread list is under way. */
const SEEN_TITLE_MS = 120_000;

type SeenTitle = { title: string; mark: number; at: number };

export type ConversationTitleChange = {
  conversationId: string;
  title: string;
  /** Set by a person, here or on another device. */
  manual: boolean;
};

/** Tells the open chat that a title has changed elsewhere. */
export const CONVERSATION_TITLE_EVENT = createEvent<[change: ConversationTitleChange]>();

/** Conversations that the user named in this run: automatic titles no longer apply to them. */
const namedByUser = new Set<string>();
/** Titles that arrived live. A list read sent before them still brings the old ones. */
const seenTitles = new Map<string, SeenTitle>();
let latestMark = 0;

export function markConversationTitleManual(conversationId: string) {
  const id = conversationId.trim();
  if (id) namedByUser.add(id);
}

/** After a rename that failed. */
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

/** To be taken before a list read is sent. */
export const threadsTitleMark = () => latestMark;

/** The page with every title that arrived after its read was sent. */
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

/** Rooms keep their titles: their ids are counted apart from those of conversations. */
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
