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

/** Also noted for list requests that are still running, which would bring back the old title. */
export function applyChatTitle(chat: OpenChat, given: string | null | undefined) {
  const title = visibleTemporaryChatTitle(given);
  if (!title) return;
  const id = chat.conversationId.get();
  chat.tempTitle.set(title);
  noteConversationTitle(id, title);
  queryClient.setQueryData<ThreadsPage>(['threads'], (page) => withThreadTitle(page, id, title));
}

export function applyAppContext(chat: OpenChat, app: AppContext) {
  const title = visibleTemporaryChatTitle(app.title);
  if (title) chat.tempTitle.set(title);
  const { title: before, ...known } = chat.appContext.get() ?? {};
  const given = Object.entries(app).filter(([, value]) => value);
  chat.appContext.set({ ...known, ...Object.fromEntries(given), title: title || before || '' });
}

export function applyFileContext(chat: OpenChat, file: FileContext) {
  const title = visibleTemporaryChatTitle(file.title);
  if (title) chat.tempTitle.set(title);
  const before = chat.fileContext.get();
  chat.fileContext.set({ id: file.id, title: title || before?.title || '', ext: file.ext ?? before?.ext });
  chat.appContext.set(null);
}

const extensionOf = (name: string) => (name.includes('.') ? name.split('.').at(-1) : undefined);

type Described = Pick<Conversation, 'title' | 'app_id' | 'context_kind' | 'context_resource_id'> &
  Partial<Pick<Conversation, 'app_title' | 'app_status' | 'app_token'>>;

export function applyContext(chat: OpenChat, about: Described) {
  const title = about.title ?? '';
  if (about.app_id) {
    const { app_id: id, app_title, app_status, app_token } = about;
    applyAppContext(chat, {
      id,
      title: app_title || title,
      status: app_status ?? undefined,
      token: app_token ?? undefined,
    });
  } else if (about.context_kind === 'file') {
    applyFileContext(chat, { id: about.context_resource_id ?? '', title, ext: extensionOf(title) });
  } else if (canApplyConversationTitle(chat.conversationId.get())) {
    applyChatTitle(chat, title);
  }
}

export const followTitle = (chat: OpenChat) =>
  CONVERSATION_TITLE_EVENT.subscribe(({ conversationId, title, manual }) => {
    if (conversationId !== chat.conversationId.get()) return;
    if (manual) chat.tempTitle.set(visibleTemporaryChatTitle(title));
    else applyChatTitle(chat, title);
  });
