import { api } from '@/api/api';
import type { Conversation } from '@/api/records/conversation';
import type { User } from '@/api/session/user';
import { editThreads } from '@/cache/cacheEdits';
import { type CacheEdit, optimistic } from '@/cache/optimistic';
import { queryClient } from '@/cache/queryClient';
import { type ChatSelection, chatEffort, chatModel } from '@/conversations/models/chatModels';
import { isRecord } from '@/lib/isRecord';
import { isGuestRole } from '@/sharing/membership/chatPeople';
import { threadIn } from './threadIn';
import type { ThreadItem } from './threadRecords';
import { threadsQuery } from './threadsQuery';

// A selection is the model and the effort that a chat uses.

export type StoredSelection = { readonly model?: string | null; readonly effort?: string | null };

/** Models that no longer exist are replaced. */
export const normalizeSelection = ({ model, effort }: StoredSelection): ChatSelection => ({
  model: chatModel(model).value,
  effort: chatEffort(effort, model),
});

export const sameSelection = (one: ChatSelection | null, other: ChatSelection | null) =>
  one?.model === other?.model && one?.effort === other?.effort;

export const defaultSelectionKey = (userId: string) => ['chat-default-selection', userId] as const;
export const conversationKey = (conversationId: string) => ['bot-conversation', conversationId] as const;

export const knownDefaultSelection = ({ id, preferred_model, preferred_reasoning_effort }: User) =>
  normalizeSelection(
    queryClient.getQueryData<ChatSelection>(defaultSelectionKey(id)) ?? {
      model: preferred_model,
      effort: preferred_reasoning_effort,
    },
  );

export async function readDefaultSelection(): Promise<ChatSelection> {
  const { preferred_model: model, preferred_reasoning_effort: effort } = await api.getPreferences();
  return normalizeSelection({ model, effort });
}

type StoredChoice = Pick<ThreadItem, 'chat_model' | 'reasoning_effort'>;
type ChatRecord = StoredChoice & Pick<ThreadItem, 'share_role'> & Pick<Conversation, 'access'>;

/** Guests pay for their own messages, so the owner's choice of model doesn't apply to them. */
const isGuestRecord = ({ share_role, access }: ChatRecord) => [share_role, access?.role].some(isGuestRole);

/** The choice in the first of the records that has one. */
export function selectionIn(records: readonly (ChatRecord | null | undefined)[]): ChatSelection | null {
  const chosen = records.find((record) => record?.chat_model && !isGuestRecord(record));
  return chosen ? normalizeSelection({ model: chosen.chat_model, effort: chosen.reasoning_effort }) : null;
}

export const knownSelection = (conversationId: string) =>
  selectionIn([
    queryClient.getQueryData<Conversation>(conversationKey(conversationId)),
    threadIn(queryClient.getQueryData(threadsQuery.queryKey), conversationId),
  ]);

const editConversation = (id: string, patch: StoredChoice): CacheEdit => ({
  key: conversationKey(id),
  exact: true,
  update: (data) => (isRecord(data) ? { ...data, ...patch } : data),
});

export function saveSelection(conversationId: string, { model, effort }: ChatSelection): Promise<unknown> {
  const patch = { chat_model: model, reasoning_effort: effort };
  const isOfChat = (thread: ThreadItem) => thread.kind !== 'room' && String(thread.id) === conversationId;
  return optimistic(
    queryClient,
    [editConversation(conversationId, patch), editThreads(isOfChat, patch)],
    () => api.updateConversationSelection(conversationId, model, effort),
    [conversationKey(conversationId)],
  );
}
