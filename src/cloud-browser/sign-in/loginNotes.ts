import type { BrowserLoginRequest } from '@/api/records/browserRequest';
import { repliesForgotten, replyEvent, turnEnded } from '@/conversations/activity/chatEvents';
import { conversationForgotten } from '@/conversations/messages/forgetConversation';
import type { StreamEvent } from '@/conversations/reply/streamEvents';
import { memoize } from '@/lib/memoize';
import { createStore } from '@/lib/store';
import { forgetTypedTexts, forgetTypedTextsOf } from './typedTexts';

/**
 * A web page's request for the user's input, such as a login, with its outcome. `status` is "pending", "filled",
 * "skipped", "manual" (the user acts on the page) or "expired".
 */
export type BrowserLoginNote = BrowserLoginRequest & {
  conversation_id: string;
  status: string;
  messageId: string | null;
};

type Notes = readonly BrowserLoginNote[];
const NONE: Notes = [];
const notes = createStore(NONE);

const byConversation = memoize((all: Notes) => {
  const groups = new Map<string, BrowserLoginNote[]>();
  for (const note of all) {
    const group = groups.get(note.conversation_id);
    if (group) group.push(note);
    else groups.set(note.conversation_id, [note]);
  }
  return groups;
});

export const browserLogins = (conversationId: string): Notes =>
  byConversation(notes.get()).get(conversationId) ?? NONE;

export const useBrowserLogins = (conversationId: string): Notes =>
  notes.use((all) => byConversation(all).get(conversationId) ?? NONE);

function updateNotes(edit: (note: BrowserLoginNote) => BrowserLoginNote) {
  const changed = notes.get().map((note) => {
    const edited = edit(note);
    // Texts typed into an expired request are kept, in case the web page asks again.
    if (edited.status !== note.status && edited.status !== 'expired') forgetTypedTexts(edited);
    return edited;
  });
  if (changed.some((note, index) => note !== notes.get()[index])) notes.set(changed);
}

/** The reply and the tool step to which the request belongs. */
type Origin = { messageId?: string | null; callId?: string | null };

export const settleBrowserLogin = (requestId: string, status: string, origin: Origin = {}) =>
  updateNotes((note) => {
    if (note.request_id !== requestId) return note;
    const messageId = note.messageId || origin.messageId || null;
    const call_id = note.call_id || origin.callId;
    const isKnown = note.status === status && note.messageId === messageId && note.call_id === call_id;
    return isKnown ? note : { ...note, status, messageId, call_id };
  });

/** Once a reply has ended, its web page no longer waits for answers. */
const expireBrowserLogins = (conversationId: string) =>
  updateNotes((note) =>
    note.conversation_id === conversationId && note.status === 'pending'
      ? { ...note, status: 'expired' }
      : note,
  );

export function dropBrowserLogin(requestId: string) {
  const remaining = notes.get().filter((note) => note.request_id !== requestId);
  if (remaining.length < notes.get().length) notes.set(remaining);
}

export const resetBrowserLogins = () => notes.set(NONE);

const UNFILLED_OUTCOMES = ['skipped', 'manual', 'expired'];

/** A request may arrive through several streams, and again when its chat is opened. It is added only once. */
export function addBrowserLogin(
  conversationId: string,
  request: BrowserLoginRequest,
  messageId: string | null = null,
) {
  if (notes.get().some((note) => note.request_id === request.request_id)) return;
  const conversation_id = request.conversation_id || conversationId;
  notes.set([...notes.get(), { ...request, conversation_id, messageId, status: 'pending' }]);
}

function receiveBrowserLoginEvent(conversationId: string, event: StreamEvent, messageId?: string) {
  switch (event.type) {
    case 'browser_login_request':
    case 'browser_input_request': {
      const { type: _, request_id, ...request } = event;
      if (request_id) addBrowserLogin(conversationId, { ...request, request_id }, messageId);
      return;
    }
    case 'browser_login_resolved': {
      const { request_id, call_id: callId } = event;
      const status = UNFILLED_OUTCOMES.find((outcome) => outcome === event.status) ?? 'filled';
      if (request_id) settleBrowserLogin(request_id, status, { messageId, callId });
      return;
    }
    case 'done':
    case 'cancelled':
    case 'error':
      expireBrowserLogins(conversationId);
  }
}

const looksAlike = (note: BrowserLoginNote, other: BrowserLoginNote | undefined) =>
  note.kind === other?.kind &&
  note.status === other?.status &&
  (note.host || note.origin) === (other?.host || other?.origin) &&
  note.label === other?.label;

/** A web page may ask for the same thing several times in a row. Only the first request is shown. */
export const distinctLoginNotes = (all: Notes): Notes =>
  all.filter((note, index) => !looksAlike(note, all[index - 1]));

/** Listens to the replies of all chats, because a web page may ask while its chat is closed. */
export function followBrowserLogins() {
  replyEvent.subscribe(receiveBrowserLoginEvent);
  turnEnded.subscribe(expireBrowserLogins);
  repliesForgotten.subscribe(resetBrowserLogins);
  conversationForgotten.subscribe(forgetTypedTextsOf);
}
