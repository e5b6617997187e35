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
