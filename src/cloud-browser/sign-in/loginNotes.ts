import type { BrowserLoginRequest } from '@/api/records/browserRequest';
import { repliesForgotten, replyEvent, turnEnded } from '@/conversations/activity/chatEvents';
import { conversationForgotten } from '@/conversations/messages/forgetConversation';
import type { StreamEvent } from '@/conversations/reply/streamEvents';
import { memoize } from '@/lib/memoize';
import { createStore } from '@/lib/store';
import { forgetTypedTexts, forgetTypedTextsOf } from './typedTexts';

/** What a page in the assistant's browser asks of the user, and what became of it. */
export type BrowserLoginNote = BrowserLoginRequest & {
  conversation_id: string;
  /** "pending", "filled", "skipped", "manual", "expired", or what else the server says. */
  status: string;
  /** The reply that asked, as far as it is known. */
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

/** The same list until something changes. */
export const useBrowserLogins = (conversationId: string): Notes =>
  notes.use((all) => byConversation(all).get(conversationId) ?? NONE);

function change(next: (note: BrowserLoginNote) => BrowserLoginNote) {
  const changed = notes.get().map((note) => {
    const now = next(note);
    // Who was still writing when the page gave up finds it when that asks again.
    if (now.status !== note.status && now.status !== 'expired') forgetTypedTexts(now);
    return now;
  });
  if (changed.some((note, place) => note !== notes.get()[place])) notes.set(changed);
}

type Places = { messageId?: string | null; callId?: string | null };

/** What the end of a request tells of its place in the chat completes what is known. */
export const settleBrowserLogin = (requestId: string, status: string, places: Places = {}) =>
  change((note) => {
    if (note.request_id !== requestId) return note;
    const messageId = note.messageId || places.messageId || null;
    const call_id = note.call_id || places.callId;
    const isKnown = note.status === status && note.messageId === messageId && note.call_id === call_id;
    return isKnown ? note : { ...note, status, messageId, call_id };
  });

/** The reply is over: nobody waits for the answers any more. */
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

/** The same request comes by several streams, and again when its chat is opened: the first time counts. */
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

/** A page that asks the same several times in a row is told of once. */
export const distinctLoginNotes = (all: Notes): Notes =>
  all.filter((note, place) => !isRepeat(note, all[place - 1]));

/** Listens to all replies: one may ask while its chat is closed. */
export function followBrowserLogins() {
  replyEvent.subscribe(receiveBrowserLoginEvent);
  turnEnded.subscribe(expireBrowserLogins);
  repliesForgotten.subscribe(resetBrowserLogins);
  conversationForgotten.subscribe(forgetTypedTextsOf);
}
