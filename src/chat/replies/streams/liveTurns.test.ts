/*
 * Runs whole app clients against a live test service and compares what a client shows of a chat
 * with what the server has saved. The tests start a slow or lost reply with sendTurn, disturb it,
 * and wait on the observed activity instead of fixed delays. They cover a restart in the middle of
 * a reply, a message added to a running reply, and a request that gets lost.
 */
import { type AccountClient, until } from '@test/accountClient';
import { accountClients, newChat, sendTurn } from '@test/accountClients';
import { fastTime } from '@test/fastTime';
import { liveService } from '@test/liveService';
import { quickTime } from '@test/quickTime';
import { eventState } from '@/conversations/reply/streamEvents';

fastTime();
const service = liveService();
const client = accountClients(service);

const savedTexts = async ({ api }: AccountClient, chat: string) =>
  (await api.getMessagesPage(chat)).messages.map(({ content }) => content);

test('an app that was killed during a reply shows its text again after a restart, and continues it', async () => {
  const killed = await client();
  const chat = await newChat(killed);
  sendTurn(killed, chat, 'demo slow');
  // Enough text has to be on screen before the app is killed, since the restarted client must show
  // more than 300 characters without having joined the stream.
  await until(() => (killed.activityOf(chat)?.reply.text.length ?? 0) > 300);
  killed.setAppPhase('background');
  killed.leave();

  const revived = await client();
  const activity = await until(() => revived.activityOf(chat));
  const shown = activity.reply.text;
  expect(shown.length).toBeGreaterThan(300);

  let text = '';
  const join = revived.joinSession({
    conversationId: chat,
    resume: { text: shown, thinking: '', tools: [], sessionId: activity.sessionId ?? undefined },
    // A state event replaces the text and message events extend it. The server may leave out what
    // `resume` already holds, but joinSession puts that part back, so `text` is the whole reply.
    onEvent: (event) => {
      if (event.type === 'state') text = eventState(event).partial_content ?? '';
      if (event.type === 'message') text += event.content;
    },
    onError: (error) => expect(error).toBeUndefined(),
    onClose: () => {},
  });
  // Sped up only after the join was requested, so that the reply is still running when the
  // restarted client picks it up.
  await service.dev('speed', { characters_per_second: 60_000 });
  await until(join.isClosed);
  expect(await savedTexts(revived, chat)).toEqual(['demo slow', text]);
  expect(text.startsWith(shown)).toBe(true);
  await until(() => revived.activityOf(chat)?.phase === 'idle');
  expect(revived.transcript(chat)).toEqual(['user: demo slow', `reply: ${text}`]);
});

test('a message that was added to a running reply has the same position on all devices', async () => {
  const phone = await client();
  const tablet = await client();
  const chat = await newChat(phone);
  const turn = sendTurn(phone, chat, 'demo slow');
  await until(() => tablet.activityOf(chat)?.reply.text);

  expect(await phone.api.steerSession(chat, 'Faster!', [], 'm-fast', '')).toMatchObject({
    accepted: true,
    delivery: 'steered',
  });
  for (const app of [phone, tablet]) {
    const [point] = await until(() => app.activityOf(chat)?.reply.steers);
    expect(point).toMatchObject({ client_message_id: 'm-fast' });
    // The offset must lie past 0, because the message was added after reply text had appeared.
    expect(point?.text_offset).toBeGreaterThan(0);
  }
  await phone.api.cancelByConversation(chat);
  await turn.closed;
  await until(() => phone.activityOf(chat)?.phase === 'idle');
  expect(phone.transcript(chat).filter((line) => line.startsWith('user'))).toEqual([
    'user: demo slow',
    'user: Faster!',
  ]);
});

describe('a request that never reaches the server', () => {
  const time = quickTime();

  test('reports an error, and the message can be sent again', async () => {
    const phone = await client({ follows: false });
    const chat = await newChat(phone);
    const lost = sendTurn(phone, chat, 'demo lost', 'm-1');
    await time.until(lost.isClosed);
    expect(lost.told).toEqual(['Could not reach the server (network error). Check your connection.']);
    expect(await savedTexts(phone, chat)).toEqual([]);

    // Reuses the id 'm-1' of the lost message. The server saved nothing from the first try, so the
    // second is accepted as new and the chat holds one question and one reply.
    const again = sendTurn(phone, chat, 'Hello', 'm-1');
    await time.until(again.isClosed);
    expect(again.told).toEqual(['accepted']);
    expect(await savedTexts(phone, chat)).toEqual(['Hello', expect.stringContaining('> Hello')]);
  });
});
