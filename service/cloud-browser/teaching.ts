/*
 * Reports on a recorded teaching session and stops it. A session has no store of its own: its
 * record lies in the metadata of a chat message, where findSession looks for it among the caller's
 * conversations. Stopping turns a recording into a cancelled one, or into a draft that a timer
 * completes after five seconds. Each change goes through setStatus, which keeps message, browser
 * and listeners in step.
 */
import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import { audienceOf } from '../chats/access';
import type { Conversation, Message } from '../chats/state';
import { type ApiEnv, isRecord, readBody, refuse, textOf } from '../core/http';
import type { Service } from '../core/service';
import type { State } from '../features';

const DRAFTING_MS = 5000;

type Status = 'recording' | 'drafting' | 'completed' | 'cancelled';

type Session = { readonly conversation: Conversation; readonly message: Message };

/**
 * Gives an empty object if the metadata holds no record, so callers can read the status or spread
 * the result without a check.
 */
const recordOf = ({ message }: Session) => {
  const { browser_teach: teach } = message.metadata;
  return isRecord(teach) ? teach : {};
};

/** Without an id, finds the latest session. */
function findSession({ chats }: State, accountId: string, id: string): Session | undefined {
  const sessions = chats.conversations
    .filter(({ ownerId }) => ownerId === accountId)
    .flatMap((conversation) => conversation.messages.map((message) => ({ conversation, message })))
    .filter(({ message }) => isRecord(message.metadata.browser_teach));
  // Latest means last in the order of conversations and then of their messages; no times are
  // compared.
  return id ? sessions.find((session) => recordOf(session).id === id) : sessions.at(-1);
}

function setStatus({ browsers, feed, changed }: Service, session: Session, status: Status) {
  const { conversation, message } = session;
  // Copies the record and the metadata instead of changing them, so the other fields of both
  // survive and objects handed out earlier keep the old status.
  const teach = { ...recordOf(session), status };
  message.metadata = { ...message.metadata, browser_teach: teach };
  browsers.of(conversation.ownerId).setTeach(teach);
  // Sent after the message has its new record, because the event names only the conversation and
  // not the new status.
  feed.send(audienceOf(conversation), { type: 'browser_teach', conversation_id: conversation.id });
  changed();
}

export function teachRoutes(service: Service) {
  const { state } = service;
  const routes = new Hono<ApiEnv>();

  routes.get('/browser/teach', (c) => {
    const session = findSession(state, signedIn(c).id, c.req.query('session_id') ?? '');
    return c.json({ teach: session ? recordOf(session) : null });
  });

  routes.post('/browser/teach/stop', async (c) => {
    const { session_id, cancel } = await readBody(c);
    const session =
      findSession(state, signedIn(c).id, textOf(session_id)) ?? refuse(404, 'Nothing is recorded');
    // A repeated stop finds another status, starts no second timer and just gets the current
    // record.
    if (recordOf(session).status === 'recording') {
      setStatus(service, session, cancel === true ? 'cancelled' : 'drafting');
      // The timer is unreferenced, so a pending draft doesn't keep the process running.
      if (!cancel) setTimeout(() => setStatus(service, session, 'completed'), DRAFTING_MS).unref();
    }
    return c.json(recordOf(session));
  });
  return routes;
}
