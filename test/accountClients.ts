import { type AccountClient, startClient, until } from './accountClient';
import type { liveService } from './liveService';

/** The apps of one account. The service starts with fresh data in each test. */
export function accountClients(service: ReturnType<typeof liveService>) {
  const clients: AccountClient[] = [];

  beforeEach(async () => {
    await service.reset();
    await service.dev('speed', { characters_per_second: 6000 });
  });
  afterEach(() => {
    for (const one of clients.splice(0)) one.leave();
  });

  return async (options?: { follows: boolean }) => {
    const started = await startClient(service.origins().international, 'anna@example.com', options);
    clients.push(started);
    if (options?.follows !== false) {
      await until(() => started.getChatActivitySnapshot().connection === 'connected');
    }
    return started;
  };
}

export const newChat = async ({ api }: AccountClient) => (await api.createConversation('')).id;

/** Sends a message as a chat does, and returns the events of the reply's stream. */
export function sendTurn(
  app: AccountClient,
  conversationId: string,
  message: string,
  clientMsgId = `m-${message}`,
) {
  const told: string[] = [];
  const events: { type: string }[] = [];
  app.registerLocalUserMessage(conversationId, clientMsgId);
  app.recordConversationUserMessage(conversationId, { id: clientMsgId, content: message });
  let isClosed = false;
  const closed = new Promise<void>((resolve) => {
    app.runSession({
      conversationId,
      message,
      clientMsgId,
      onAccepted: () => told.push('accepted'),
      onRejected: () => told.push('rejected'),
      onEvent: (event) => events.push(event),
      onError: ({ message: text }) => told.push(text),
      onClose() {
        isClosed = true;
        resolve();
      },
    });
  });
  return { told, events, closed, isClosed: () => isClosed };
}
