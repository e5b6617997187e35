import { until } from '@test/accountClient';
import { startChatClient } from '@test/chatClient';
import { fastTime } from '@test/fastTime';
import { liveService } from '@test/liveService';
import { withBuildCost } from './buildJobs';

fastTime();
const service = liveService();

const build = {
  jobId: 'j',
  kind: 'generate',
  mode: 'workspace',
  phase: 'done',
  resourceType: 'file',
  turnCost: { credits: 2, unit: 1, file_coder_credits: 2, tokens: 10 },
} as const;

test("the cost of a build is added to its reply once, converted to the reply's unit", () => {
  const cost = withBuildCost({ credits: 500, unit: 1000, tokens: 5 }, build);
  expect(cost).toMatchObject({
    credits: 2500,
    unit: 1000,
    tokens: 15,
    file_coder_credits: 2000,
    file_coder_jobs: ['j'],
  });
  expect(withBuildCost(cost, build)).toBe(cost);
  expect(withBuildCost(undefined, build)).toMatchObject({ credits: 2, unit: 1 });
  // Costs without a unit are in thousandths of a credit.
  expect(withBuildCost({ credits: 3, unit: 1 }, { ...build, turnCost: { credits: 1500 } })).toMatchObject({
    credits: 4500,
    unit: 1000,
  });
});

test('the messages are read again when a build ends, so that its result is cached', async () => {
  const app = await startChatClient(service.origins().international);
  const cards: typeof import('@/render/cards/builds/buildJobStore') =
    require('@/render/cards/builds/buildJobStore');
  const tags: typeof import('@/render/markup/cardTags') = require('@/render/markup/cardTags');
  const { cachedMessages }: typeof import('@/conversations/messages/messagesQuery') =
    require('@/conversations/messages/messagesQuery');
  const chat = app.open('new', { temp: '1' });
  await until(() => chat.createdHere.get());
  const chatId = chat.conversationId.get();
  void app.send(chat, { text: 'demo build file' });
  const reply = await until(() =>
    chat.chatRows.get().find(({ text, persisted }) => persisted && text?.includes('qelbuild')),
  );
  const [body] = tags.parseBuild(reply.text ?? '');
  if (!body) throw new Error('Nothing is built');
  const removeCard = cards.registerBuildCard({ chatId, messageId: reply.id, body });
  let isReadAgain: boolean | undefined;
  const stopReports = cards.reportBuilds(chatId, ({ phase }) => {
    if (phase === 'done') isReadAgain = app.queryClient.isFetching({ queryKey: ['messages', chatId] }) > 0;
  });
  await until(() => isReadAgain !== undefined);
  expect(isReadAgain).toBe(true);
  await until(() => JSON.stringify(cachedMessages(app.queryClient, chatId)).includes('report.pdf'));
  stopReports();
  removeCard();
  chat.close();
  app.leave();
});
