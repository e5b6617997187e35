/*
 * Opens the event stream of an account and brings the client up to date. The first event is a
 * snapshot of what it missed and of the replies still running; after that the feed writes to the
 * stream until it closes. The switches send made-up events and cut the streams.
 */
import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import { roleIn } from '../chats/access';
import { eventStream } from '../core/eventStream';
import { type ApiEnv, type Fields, isRecord, readBody, refuse, textOf } from '../core/http';
import type { Service } from '../core/service';
import { resumeDelta } from '../turns/resumeDelta';

/** The lengths and checksums of running replies that the client already has, by conversation. */
function readProofs(text: string | undefined): Fields {
  // A missing or damaged `resume` counts as no proofs and doesn't keep the stream from opening.
  try {
    const value: unknown = JSON.parse(text || '{}');
    return isRecord(value) ? value : {};
  } catch {
    return {};
  }
}

export function feedRoutes({ feed, replies }: Service) {
  const routes = new Hono<ApiEnv>();

  routes.get('/session/events', (c) => {
    const account = signedIn(c);
    const proofs = new Map(Object.entries(readProofs(c.req.query('resume'))));
    return eventStream(
      c,
      (stream) => {
        // A `cursor` in the address wins over the header, which an `EventSource` sends by itself
        // when it reconnects.
        const missed = feed.missedSince(account.id, c.req.query('cursor') ?? c.req.header('Last-Event-ID'));
        const streams = replies
          .all()
          .filter((turn) => roleIn(turn.conversation, account.id) && turn.isReadBy(account.id))
          .map(({ conversation, state }) => {
            const proof = proofs.get(conversation.id);
            return {
              conversation_id: conversation.id,
              ...resumeDelta(state, isRecord(proof) ? proof : {}),
              state: { approval_prompts: state.approval_prompts },
            };
          });
        stream.send({ type: 'snapshot', streams, ...missed }, missed.cursor);
        // Joins after the snapshot, so that comes first. Nothing is awaited since the position was
        // read, so no event can fall between the two.
        feed.add(stream, account.id);
      },
      feed.remove,
    );
  });

  // Nothing to do: every stream gets all details.
  routes.post('/session/events/attached', (c) => {
    signedIn(c);
    return c.body(null, 204);
  });

  return routes;
}

export function feedSwitches({ state, feed }: Service) {
  const routes = new Hono<ApiEnv>();

  routes.post('/feed', async (c) => {
    const { envelope, account } = await readBody(c);
    if (!isRecord(envelope)) return refuse(400, 'An envelope is missing');
    for (const { id, email } of state.account.accounts) {
      // Without `account` the event goes to everyone. `sendRaw` leaves no note of it, so clients
      // that are away don't hear of it later. `type` comes after the spread to replace the
      // unchecked one.
      if (!account || account === email) feed.sendRaw(id, { ...envelope, type: textOf(envelope.type) });
    }
    return c.json({ success: true });
  });

  routes.post('/close-feeds', (c) => {
    feed.closeAll();
    return c.json({ success: true });
  });

  return routes;
}
