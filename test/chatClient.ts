import type { OpenChat } from '@/chat/openChat';
import type { ChatParameters } from '@/chat/state/chatIdentity';
import { type AccountClient, startClient } from './accountClient';

/** An app that opens chats as the chat screen does, without views. */
export async function startChatClient(
  origin: string,
  account?: string,
  options?: Parameters<typeof startClient>[2],
) {
  const app = await startClient(origin, account, options);
  const chats: typeof import('@/chat/openChat') = require('@/chat/openChat');
  const work: typeof import('@/chat/chatWork') = require('@/chat/chatWork');
  const sending: typeof import('@/chat/sending/send') = require('@/chat/sending/send');
  const stopping: typeof import('@/chat/replies/stopReply') = require('@/chat/replies/stopReply');
  const again: typeof import('@/chat/sending/regenerateReply') = require('@/chat/sending/regenerateReply');
  const steering: typeof import('@/chat/sending/steerActions') = require('@/chat/sending/steerActions');
  const queue: typeof import('@/chat/sending/queuedMessages') = require('@/chat/sending/queuedMessages');
  const edits: typeof import('@/chat/sending/editedMessage') = require('@/chat/sending/editedMessage');
  const outbox: typeof import('@/chat/outbox/chatOutbox') = require('@/chat/outbox/chatOutbox');
  const picked: typeof import('@/chat/draft/pickedFiles') = require('@/chat/draft/pickedFiles');
  const staged: typeof import('@/chat/draft/stagedUploads') = require('@/chat/draft/stagedUploads');
  const composer: typeof import('@/chat/draft/draft') = require('@/chat/draft/draft');
  const reconnects: typeof import('@/api/connection/reconnects') = require('@/api/connection/reconnects');
  const drafts: typeof import('@/composer/drafts/composerDrafts') = require('@/composer/drafts/composerDrafts');
  await drafts.restoreComposerDrafts();
  const { createToasts }: typeof import('@/ui/notices/toasts') = require('@/ui/notices/toasts');

  /** Opens a chat. `close` does what unmounting the screen would do. */
  function open(conversationId: string, parameters: ChatParameters = {}) {
    const user = app.session.getUser();
    if (!user) throw new Error('Nobody is signed in');
    const toast = createToasts();
    const chat = chats.createOpenChat({
      user,
      conversationId,
      parameters,
      surroundings: {
        toast,
        openChat() {},
        openNewChat() {},
        setParameters({ id }) {
          if (!id) return;
          leave();
          work.showConversation(chat, id);
          leave = work.enterChat(chat);
        },
      },
    });
    let leave = work.enterChat(chat);
    return Object.assign(chat, {
      toast,
      close() {
        toast.close();
        leave();
      },
    });
  }
  /** What the drawer shows as texts without a chat. */
  const looseTexts = () => drafts.looseTexts(app.session.getUserId() ?? '').map(({ draft }) => draft);
  /** Changes the named parts of the composer and leaves the others. */
  const write = composer.changeDraft;
  const logic = {
    ...sending,
    ...stopping,
    ...again,
    ...steering,
    ...queue,
    ...edits,
    ...outbox,
    ...picked,
    ...staged,
  };
  return { ...app, ...reconnects, ...logic, write, open, looseTexts };
}
export type ChatClient = AccountClient & Awaited<ReturnType<typeof startChatClient>>;

export const readRows = (chat: OpenChat): string[] =>
  chat.chatRows.get().map(({ role, text }) => `${role === 'user' ? 'user' : 'reply'}: ${text}`);
