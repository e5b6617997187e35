import type { Conversation } from '@/api/records/conversation';
import { queryClient } from '@/cache/queryClient';
import type { OpenChat } from '@/chat/openChat';
import { visibleTemporaryChatTitle } from '@/chat/requests/chatTitles';
import {
  CONVERSATION_TITLE_EVENT,
  canApplyConversationTitle,
  noteConversationTitle,
  withThreadTitle,
} from '@/conversations/threads/conversationTitles';
import type { ThreadsPage } from '@/conversations/threads/threadRecords';

type AppContext = NonNullable<ReturnType<OpenChat['appContext']['get']>>;
type FileContext = NonNullable<ReturnType<OpenChat['fileContext']['get']>>;

export function applyChatTitle(chat: OpenChat, newTitle: string | null | undefined) {
  const title = visibleTemporaryChatTitle(newTitle);
  if (!title) return;
  const id = chat.conversationId.get();
  chat.tempTitle.set(title);
  // A request for the list of chats that is still running would otherwise bring back the old title.
  noteConversationTitle(id, title);
  queryClient.setQueryData<ThreadsPage>(['threads'], (page) => withThreadTitle(page, id, title));
}

export function applyAppContext(chat: OpenChat, app: AppContext) {
  const title = visibleTemporaryChatTitle(app.title);
  if (title) chat.tempTitle.set(title);
  const { title: before, ...otherValues } = chat.appContext.get() ?? {};
  // Empty values don't replace known ones.
  const newValues = Object.entries(app).filter(([, value]) => value);
  chat.appContext.set({ ...otherValues, ...Object.fromEntries(newValues), title: title || before || '' });
}

export function applyFileContext(chat: OpenChat, file: FileContext) {
  const title = visibleTemporaryChatTitle(file.title);
  if (title) chat.tempTitle.set(title);
  const before = chat.fileContext.get();
  chat.fileContext.set({ id: file.id, title: title || before?.title || '', ext: file.ext ?? before?.ext });
  chat.appContext.set(null);
}

const extensionOf = (name: string) => (name.includes('.') ? name.split('.').at(-1) : undefined);

/** A conversation, which may be about an app or a file. */
type ContextOwner = Pick<Conversation, 'title' | 'app_id' | 'context_kind' | 'context_resource_id'> &
  Partial<Pick<Conversation, 'app_title' | 'app_status' | 'app_token'>>;

export function applyContext(chat: OpenChat, conversation: ContextOwner) {
  const title = conversation.title ?? '';
  if (conversation.app_id) {
    const { app_id: id, app_title, app_status, app_token } = conversation;
    applyAppContext(chat, {
      id,
      title: app_title || title,
      status: app_status ?? undefined,
      token: app_token ?? undefined,
    });
  } else if (conversation.context_kind === 'file') {
    applyFileContext(chat, { id: conversation.context_resource_id ?? '', title, ext: extensionOf(title) });
  } else if (canApplyConversationTitle(chat.conversationId.get())) {
    applyChatTitle(chat, title);
  }
}

export const followTitle = (chat: OpenChat) =>
  CONVERSATION_TITLE_EVENT.subscribe(({ conversationId, title, manual }) => {
    if (conversationId !== chat.conversationId.get()) return;
    // If renaming fails, the old title returns, which may be empty.
    if (manual) chat.tempTitle.set(visibleTemporaryChatTitle(title));
    else applyChatTitle(chat, title);
  });
