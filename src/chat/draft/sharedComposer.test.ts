import { until } from '@test/accountClient';
import { startChatClient } from '@test/chatClient';
import { liveService } from '@test/liveService';

const service = liveService();

test('two screens of a chat share one draft, which stays when one of them is closed', async () => {
  const app = await startChatClient(service.origins().international);
  const { id } = await app.api.createConversation('');
  const [below, above] = [app.open(id), app.open(id)];
  app.write(above, { text: 'Half writ' });
  expect(below.draft.get().text).toBe('Half writ');
  above.close();
  app.write(below, { text: 'Half written' });
  below.close();
  const again = app.open(id);
  expect(again.draft.get().text).toBe('Half written');
  again.close();
  app.leave();
});

test.each([
  ['join the text for which they were picked', 'Look at this', ['Look at this', 1, 0]],
  ["don't join another text", 'By the way', ['By the way', 0, 1]],
])('files that arrive after their chat was closed %s', async (_, textByThen, expected) => {
  const app = await startChatClient(service.origins().international);
  const { fileReceiver }: typeof import('./attachmentActions') = require('./attachmentActions');
  const { id } = await app.api.createConversation('');
  const left = app.open(id);
  app.write(left, { text: 'Look' });
  left.close();
  const next = app.open(id);
  app.write(next, { text: textByThen });
  const notes = { uri: 'data:text/plain,notes', name: 'notes.txt', mime: 'text/plain', isImage: false };
  fileReceiver(left).onFiles?.([notes]);
  const waiting = () => app.chatOutbox(next).state.get().items;
  await until(() => next.draft.get().files.length || waiting().length);
  expect([next.draft.get().text, next.draft.get().files.length, waiting().length]).toEqual(expected);
  next.close();
  app.leave();
});
