import { api } from '@/api/api';
import { retryUntilAnswered } from '@/cache/queryRetries';
import type { OpenChat } from '@/chat/openChat';
import { isNewChat, stillShown } from '@/chat/state/chatIdentity';
import { memoizeRows, type Rows } from '@/chat/state/rowChanges';
import {
  addBrowserLogin,
  type BrowserLoginNote,
  browserLogins,
  settleBrowserLogin,
} from '@/cloud-browser/sign-in/loginNotes';
import { memoize } from '@/lib/memoize';

type Notes = readonly BrowserLoginNote[];

/**
 * Groups sign-in requests by the reply that shows them. A pending request whose reply isn't found is shown in
 * the newest one.
 */
function groupByReply(notes: Notes, rows: Rows): ReadonlyMap<string, Notes> {
  const byReply = new Map<string, BrowserLoginNote[]>();
  const replies = rows.filter(({ role, metadata }) => role === 'assistant' && !metadata?.notice);
  for (const note of notes) {
    const { messageId, call_id, status } = note;
    const matching =
      replies.findLast(({ tools }) => tools?.some(({ id }) => id === call_id)) ??
      replies.findLast(({ id }) => id === messageId);
    const row = matching ?? (status === 'pending' ? replies.at(-1) : undefined);
    if (row) byReply.set(row.id, [...(byReply.get(row.id) ?? []), note]);
  }
  return byReply;
}

/** By the id of the reply that shows them. */
export const browserCardsByMessage = memoize((notes: Notes) =>
  memoizeRows(
    (rows) => groupByReply(notes, rows),
    (placed, { before, after }) => (before.id === after.id && before.tools === after.tools ? placed : null),
  ),
);

/** Asks the server for which site the assistant's browser waits to be signed in. */
export async function refreshBrowserSignIns(chat: OpenChat) {
  if (chat.memberRole.get() !== 'owner') return;
  const id = chat.conversationId.get();
  const isShown = stillShown(chat);
  let pendingBefore: Notes = [];
  const askServer = () => {
    // Only requests known before the server is asked may expire: a newer one can be missing from its answer.
    pendingBefore = browserLogins(id).filter(({ status }) => status === 'pending');
    return api.pendingBrowserLogin(id);
  };
  const request = await retryUntilAnswered(askServer, isShown).catch(() => undefined);
  if (request === undefined || !isShown()) return;
  // The server names one request at a time. While it does, others may be waiting, too.
  if (request) addBrowserLogin(id, request);
  else for (const { request_id } of pendingBefore) settleBrowserLogin(request_id, 'expired');
}

export function followBrowserSignIns(chat: OpenChat): (() => void) | undefined {
  if (isNewChat(chat)) return undefined;
  void refreshBrowserSignIns(chat);
  return chat.memberRole.subscribe(() => void refreshBrowserSignIns(chat));
}
