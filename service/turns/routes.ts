/*
 * Turns requests about replies into calls on `service.replies` and the steering functions, and
 * answers with an event stream or JSON. A message sent to `/session/run` starts a turn, joins one
 * that runs for somebody else, or, as a repeat, is answered from what is there already. Joining
 * and polling only read the running turn, and `resumeDelta` cuts its state down to what the client
 * lacks. Nothing is kept here between requests: what lasts lies in the conversations and in
 * `replies`, so checks have to come before changes within a handler.
 */
import { Hono } from 'hono';
import { mayUseAi } from '../account/phoneGate';
import { signedIn } from '../account/signedIn';
import { conversationOf, writableConversation } from '../chats/access';
import { textOfContent } from '../chats/messages';
import type { Conversation, Message } from '../chats/state';
import { eventStream } from '../core/eventStream';
import { type ApiContext, type ApiEnv, type Fields, isRecord, readBody, refuse, textOf } from '../core/http';
import type { Service } from '../core/service';
import { keepSentFiles } from '../files/sentFiles';
import { rewardInviter } from '../usage/invites';
import { incomingMessage } from './incomingMessage';
import { resumeDelta } from './resumeDelta';
import { senderOf } from './senderOf';
import { releaseHeld, steer, withdrawHeld } from './steering';
import type { Turn } from './turn';

export function turnRoutes(service: Service) {
  const { state, replies } = service;
  const routes = new Hono<ApiEnv>();

  /** Streams a running reply: first its state so far, then its events. */
  const follow = (c: ApiContext, turn: Turn, options: { proof?: Fields; key?: string } = {}) =>
    eventStream(
      c,
      (stream) => {
        // The state goes out before the stream starts to listen, because later events build on it.
        // Nothing is awaited in between, so no event can fall into a gap. With a revision of 0 no
        // state is sent.
        const { session_id, revision } = turn.state;
        if (revision) {
          // Without a proof, `have_session` is undefined and doesn't match the session, so the
          // whole state is sent.
          const known = resumeDelta(turn.state, options.proof ?? {});
          stream.send({ type: 'state', session_id, revision, state: known });
        }
        turn.listen(stream, options.key);
      },
      turn.unlisten,
    );

  /** For a repeated request whose reply is finished: sends its end again. */
  const replay = (c: ApiContext, reply: Message | undefined) =>
    eventStream(c, (stream) => {
      if (reply) {
        stream.send({ type: 'ai_message_id', id: reply.id });
        stream.send({ type: 'message_replace', final: true, content: textOfContent(reply.content) });
      }
      // Sent in both cases: a question without a saved reply gets this event alone, and the client
      // still learns that it needn't wait.
      stream.send({ type: 'done' });
      stream.close();
    });

  // The link is stored on the reply, whose metadata names the question that it belongs to.
  const replyTo = (conversation: Conversation, id: string) =>
    conversation.messages.find((one) => one.metadata.turn_root_client_message_id === id);

  routes.post('/session/run', async (c) => {
    const body = await readBody(c);
    const text = textOf(body.message);
    // Cuts the connection before anything is stored. The client gets neither a status nor the
    // header about acceptance.
    if (text.includes('demo lost')) {
      c.env.incoming.socket.destroy();
      return c.body(null);
    }
    const account = mayUseAi(c);
    const conversation = writableConversation(state, account, c.req.query('conversation_id'));
    if (text.includes('demo refuse')) {
      return refuse(400, 'Refused, as asked', { 'X-QEL-Message-Accepted': '0' });
    }
    const running = replies.of(conversation.id);
    // Holds only a turn that another account pays for. If the sender's own turn is running, this
    // is null and the message goes to `replies.start` below, not to `steer`.
    const otherTurn = running && running.payerId !== account.id ? running : null;
    // The app tries again soon.
    if (otherTurn?.closing) return refuse(503, 'The reply to somebody else is ending');
    const given = incomingMessage(state, account, conversation, body);
    // Only asks to continue, so the app doesn't show it.
    const isSilent = c.req.query('continue_reply') === 'true';
    if (isSilent) given.metadata = { ...given.metadata, continue_reply: true };
    // Set after the refusals above, so that a refused message isn't reported as accepted, and
    // before the branches below, so that a repeat gets the header too.
    c.header('X-QEL-Message-Accepted', '1');

    const known = conversation.messages.find((one) => one.id === given.id);
    // A message that steering has handed back counts as not sent, so it may come again under the
    // same id.
    const wasReturned =
      isRecord(known?.metadata.steer_receipt) && known.metadata.steer_receipt.delivery === 'returned';
    // A repeat must not start a second reply. If its own turn is still running, the client follows
    // that one; otherwise it gets the saved end.
    if (known && !wasReturned) {
      const turn = replies.of(conversation.id);
      return turn?.state.root_user_message_id === known.id
        ? follow(c, turn)
        : replay(c, replyTo(conversation, known.id));
    }
    // Takes out the returned copy, so that the id doesn't stand there twice. This comes before
    // `isNew`: a chat that held only this message counts as new again.
    conversation.messages = conversation.messages.filter((one) => one !== known);
    // In a shared chat, only the owner's requests change the model and effort. A missing or empty
    // value keeps the current one.
    if (conversation.ownerId === account.id) {
      conversation.model = c.req.query('model') || conversation.model;
      conversation.effort = c.req.query('reasoning_effort') || conversation.effort;
    }
    // A chat can become incognito only while it has no messages and no members. Once it is, each
    // further incognito message renews its time; an older ordinary chat ignores the flag.
    const isNew = conversation.messages.length === 0 && conversation.members.length === 0;
    if (c.req.query('incognito') === 'true' && (isNew || conversation.incognitoAliveAt !== undefined))
      conversation.incognitoAliveAt = Date.now();
    keepSentFiles(service, account, conversation, given);
    rewardInviter(state, account);
    if (otherTurn) {
      // Two people have sent at the same moment. The app asks for the running reply once this stream ends.
      steer(service, otherTurn, given);
      return eventStream(c, (stream) => stream.close());
    }
    const origin = { localDevice: textOf(body.local_device), timeZone: c.req.header('X-Timezone') };
    return follow(c, replies.start(conversation, given, origin));
  });

  // Gives undefined both when nothing is running and when this account may not read the turn, so
  // callers answer the two cases alike.
  const readableTurn = (c: ApiContext) => {
    const { account, conversation } = conversationOf(state, c);
    const turn = replies.of(conversation.id);
    return turn?.isReadBy(account.id) ? turn : undefined;
  };

  routes.get('/session/join-stream/:id', (c) => {
    const turn = readableTurn(c);
    // The whole query serves as the proof. A client that holds the first 5 characters sends
    // `have_text_len=5` with their checksum, and gets the text from index 5 on, with
    // `partial_offset: 5`. If the checksum differs, it gets the full text.
    if (turn) return follow(c, turn, { proof: c.req.query(), key: c.req.query('stream_key') });
    return eventStream(c, (stream) => {
      stream.send({ type: 'no_stream' });
      stream.close();
    });
  });

  routes.get('/conversations/:id/streaming-status', (c) => {
    const turn = readableTurn(c);
    return c.json(
      turn ? { ...resumeDelta(turn.state, c.req.query()), is_streaming: true } : { is_streaming: false },
    );
  });

  // `refuse` has to leave by throwing here, since callers use the result as a turn right away.
  const runningTurn = (conversation: Conversation) =>
    replies.of(conversation.id) ?? refuse(409, 'No reply is running');

  routes.post('/session/steer', async (c) => {
    const body = await readBody(c);
    const account = mayUseAi(c);
    const conversation = writableConversation(state, account, body.conversation_id);
    const given = incomingMessage(state, account, conversation, body);
    // A repeat gets the stored receipt and isn't steered twice. This stands before `runningTurn`,
    // so that the answer is the same after the reply has ended.
    const known = conversation.messages.find((one) => one.id === given.id)?.metadata.steer_receipt;
    if (known) return c.json(known);
    const turn = runningTurn(conversation);
    if (turn.closing) return refuse(409, 'The reply is ending', { 'X-QEL-Queue': 'next-turn' });
    keepSentFiles(service, account, conversation, given);
    return c.json(steer(service, turn, given));
  });

  routes.post('/session/steer/control', async (c) => {
    const body = await readBody(c);
    const conversation = writableConversation(state, signedIn(c), body.conversation_id);
    const turn = runningTurn(conversation);
    const id = textOf(body.client_msg_id);
    // Only `withdraw` takes the message back; with another action, or none, the held message is
    // released. Both fail with 409 once the turn has taken it in.
    if (body.action === 'withdraw') {
      if (!withdrawHeld(service, turn, id)) return refuse(409, 'The message is taken in already');
      return c.json({ ok: true, sent: false, withdrawn: true });
    }
    if (!releaseHeld(turn, id)) return refuse(409, 'The message is taken in already');
    return c.json({ ok: true, sent: true, withdrawn: false });
  });

  routes.post('/session/cancel-by-conversation', async (c) => {
    const account = signedIn(c);
    const conversation = writableConversation(state, account, (await readBody(c)).conversation_id);
    const turn = replies.of(conversation.id);
    // In a shared chat, a reply can be stopped by the owner or by the one who pays for it. Other
    // writers are refused.
    if (turn && account.id !== conversation.ownerId && account.id !== turn.payerId)
      return refuse(403, 'Access denied: the reply is for somebody else');
    if (turn) replies.cancel(turn);
    // Success even if nothing was running; `was_active` tells the two apart.
    return c.json({ success: true, was_active: turn !== undefined });
  });

  /** Removes the last question and reply, so that the app can send the question again. */
  routes.post('/session/regenerate', async (c) => {
    const body = await readBody(c);
    const account = mayUseAi(c);
    const conversation = writableConversation(state, account, body.conversation_id);
    if (replies.isRunning(conversation.id)) {
      return c.json({ success: false, message: 'A response is still streaming' });
    }
    const { messages } = conversation;
    const id = textOf(body.client_message_id);
    if (!id && !body.assistant_message_id) return c.json({ success: false, target_required: true });
    const reply = messages.find((one) => one.id === body.assistant_message_id);
    // The question's own id wins; without it, the reply's metadata leads to the question. If
    // neither is found, `root` is -1 and `messages[-1]` is undefined, which ends in
    // `target_changed` below.
    const root = messages.findIndex((one) => one.id === (id || reply?.metadata.turn_root_client_message_id));
    const question = messages[root];
    // A later question would be lost by the cut, so it blocks this. Messages steered into the
    // reply don't count, because they belong to the same turn and go with it.
    if (
      !question?.is_user ||
      messages.slice(root + 1).some((one) => one.is_user && !one.metadata.steer_receipt)
    ) {
      return c.json({ success: false, target_changed: true });
    }
    if (account.id !== conversation.ownerId && senderOf(question) !== account.id)
      return refuse(403, 'Access denied: somebody else has asked this');
    // A retry is meant for a failed delivery. If the reply has no error, it stays as it is.
    if (body.retry_failed === true && reply && !reply.additional_kwargs.delivery_error) {
      return c.json({ success: false, already_completed: true });
    }
    // Removes the question too, since the app sends it again. With question, reply, question,
    // reply and `root` 2, the first two stay.
    conversation.messages = messages.slice(0, root);
    return c.json({
      success: true,
      user_text: textOfContent(question.content),
      attachments: Array.isArray(question.content) ? question.content.filter(isRecord) : [],
      continue_reply: question.metadata.continue_reply === true,
    });
  });

  return routes;
}

/**
 * `/say` starts a turn from bare text, with no client message, files or origin, and returns the id
 * of the question that the turn is rooted in.
 */
export function turnSwitches(service: Service) {
  const { state, replies } = service;
  const routes = new Hono<ApiEnv>();

  routes.post('/say', async (c) => {
    const { conversation: id, text } = await readBody(c);
    const conversation = state.chats.conversations.find((one) => one.id === id);
    if (!conversation) return refuse(404, 'Conversation not found');
    const turn = replies.start(conversation, { content: textOf(text) || 'Hello' });
    return c.json({ id: turn.state.root_user_message_id });
  });

  routes.post('/speed', async (c) => {
    const speed = Number((await readBody(c)).characters_per_second);
    // Written this way round because `Number` gives NaN for a missing value, and `speed <= 0`
    // would let NaN through.
    if (!(speed > 0)) return refuse(400, 'characters_per_second has to be above 0');
    replies.setSpeed(speed);
    return c.json({ success: true });
  });

  return routes;
}
