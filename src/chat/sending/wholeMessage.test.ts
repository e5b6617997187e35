import { until } from '@test/accountClient';
import { type ChatClient, startChatClient } from '@test/chatClient';
import { fastTime } from '@test/fastTime';
import { liveService } from '@test/liveService';
import { offerFile } from '@test/platform/files/fileSystem';

fastTime();
const service = liveService();
const calls = jest.spyOn(globalThis, 'fetch');
let app: ChatClient;
let chat: ReturnType<ChatClient['open']>;

beforeEach(async () => {
  await service.dev('speed', { characters_per_second: 20_000 });
  app = await startChatClient(service.origins().international);
  chat = app.open('new', { temp: '1' });
  await until(() => chat.createdHere.get());
  calls.mockClear();
});
afterEach(() => {
  chat.close();
  app.leave();
});

/** What the service was asked to answer. */
const asked = () =>
  calls.mock.calls.flatMap(([address, options]) => {
    if (!String(address).includes('/session/run')) return [];
    const { message, message_content: content, ...body } = JSON.parse(String(options?.body));
    return {
      message,
      files: content && JSON.parse(content).slice(1),
      scenario: body.scenario_intent,
      connectors: body.mention_connectors,
      skill: body.skill_id,
    };
  });

test('a message takes along all that stands in the composer, and leaves nothing for the next one', async () => {
  offerFile('content://picker/plan', 'plan');
  const quote = { mid: 'm', name: 'AI', text: 'Shall I?' };
  app.write(chat, {
    text: 'Draw this',
    files: [{ uri: 'content://picker/plan', name: 'plan.txt', mime: 'text/plain', size: 4, isImage: false }],
    replyTo: quote,
    pendingApp: { id: 'boats', title: 'Boats' },
    scenario: 'image',
    mentionChips: [
      { id: 'gmail', name: 'Gmail' },
      { id: 'notion', name: 'Notion' },
    ],
    skill: { id: 'brand-voice', name: 'Brand voice' },
  });
  await app.send(chat);
  await until(() => asked().length === 1 && !chat.run.get().isLive);
  app.write(chat, { text: 'Thanks' });
  await app.send(chat);
  await until(() => asked().length === 2);
  expect(asked()).toEqual([
    {
      message: `<qelreply>${JSON.stringify(quote)}</qelreply>Draw this\n<qelapp>{"id":"boats","title":"Boats","intent":"edit"}</qelapp>`,
      files: [expect.objectContaining({ type: 'attachment', name: 'plan.txt' })],
      scenario: 'image',
      connectors: 'gmail,notion',
      skill: 'brand-voice',
    },
    { message: 'Thanks', files: '', scenario: '', connectors: '', skill: '' },
  ]);
});
