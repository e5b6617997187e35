import type { BrowserLoginRequest } from '@/api/records/browserRequest';
import { repliesForgotten, replyEvent, turnEnded } from '@/conversations/activity/chatEvents';
import { conversationForgotten } from '@/conversations/messages/forgetConversation';
import type { StreamEvent } from '@/conversations/reply/streamEvents';
import { memoize } from '@/lib/memoize';
import { createStore } from '@/lib/store';
import { forgetTypedTexts, forgetTypedTextsOf } from './typedTexts';

/** A web page's request for the user's input, such as a login, with its outcome. */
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

function change(next: (note: BrowserLoginNote) => BrowserLoginNote) {
  const changed = notes.get().map((note) => {
    const now = next(note);
    // Texts typed into an expired request are kept, in case the web page asks again.
    if (now.status !== note.status && now.status !== 'expired') forgetTypedTexts(now);
    return now;
  });
  if (changed.some((note, place) => note !== notes.get()[place])) notes.set(changed);
}

type Places = { messageId?: string | null; callId?: string | null };

export const settleBrowserLogin = (requestId: string, status: string, places: Places = {}) =>
  change((note) => {
    if (note.request_id !== requestId) return note;
    const messageId = note.messageId || places.messageId || null;
    const call_id = note.call_id || places.callId;
    const isKnown = note.status === status && note.messageId === messageId && note.call_id === call_id;
    return isKnown ? note : { ...note, status, messageId, call_id };
  });

/** Once a reply has ended, its web page no longer waits for answers. */
const expireBrowserLogins = (conversationId: string) =>
  change((note) =>
    note.conversation_id === conversationId && note.status === 'pending'
      ? { ...note, status: 'expired' }
      : note,
  );

export function dropBrowserLogin(requestId: string) {
  const left = notes.get().filter((note) => note.request_id !== requestId);
  if (left.length < notes.get().length) notes.set(left);
}

export const resetBrowserLogins = () => notes.set(NONE);

const SETTLED = ['skipped', 'manual', 'expired'];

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
      const status = SETTLED.find((one) => one === event.status) ?? 'filled';
      if (request_id) settleBrowserLogin(request_id, status, { messageId, callId });
      return;
    }
    case 'done':
    case 'cancelled':
    case 'error':
      expireBrowserLogins(conversationId);
  }
}

const isRepeat = (one: BrowserLoginNote, other: BrowserLoginNote | undefined) =>
  one.kind === other?.kind &&
  one.status === other?.status &&
  (one.host || one.origin) === (other?.host || other?.origin) &&
  one.label === other?.label;

export const distinctLoginNotes = (all: Notes): Notes =>
  all.filter((note, place) => !isRepeat(note, all[place - 1]));

/** Listens to the replies of all chats, because a web page may ask while its chat is closed. */
export function followBrowserLogins() {
  replyEvent.subscribe(receiveBrowserLoginEvent);
  turnEnded.subscribe(expireBrowserLogins);
  repliesForgotten.subscribe(resetBrowserLogins);
  conversationForgotten.subscribe(forgetTypedTextsOf);
}
