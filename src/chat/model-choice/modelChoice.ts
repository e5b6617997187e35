import { api } from '@/api/api';
import type { Conversation } from '@/api/records/conversation';
import type { User } from '@/api/session/user';
import { editThreads } from '@/cache/cacheEdits';
import { type CacheEdit, optimistic } from '@/cache/optimistic';
import { queryClient } from '@/cache/queryClient';
import { threadIn } from '@/chat/conversation/threadIn';
import type { OpenChat } from '@/chat/openChat';
import { type ChatOpening, isNewChat, isOwnChat, NEW_CHAT } from '@/chat/opening/chatIdentity';
import { type ChatSelection, chatEffort, chatModel } from '@/conversations/models/chatModels';
import type { ThreadItem } from '@/conversations/threads/threadRecords';
import { threadsQuery } from '@/conversations/threads/threadsQuery';
import { isRecord } from '@/lib/isRecord';
import { createStore } from '@/lib/store';
import { isGuestRole } from '@/sharing/membership/chatPeople';

/** A switch that waits for the user's word. */
export type PendingSwitch = ChatSelection & { effortSwitch: boolean };

type StoredSelection = { readonly model?: string | null; readonly effort?: string | null };

/** Whatever was stored once, as what it means today. */
export const normalizeSelection = ({ model, effort }: StoredSelection): ChatSelection => ({
  model: chatModel(model).value,
  effort: chatEffort(effort, model),
});

const defaultKey = (userId: string) => ['chat-default-selection', userId] as const;
const recordKey = (conversationId: string) => ['bot-conversation', conversationId] as const;

const accountDefault = ({ id, preferred_model, preferred_reasoning_effort }: User): ChatSelection =>
  normalizeSelection(
    queryClient.getQueryData<ChatSelection>(defaultKey(id)) ?? {
      model: preferred_model,
      effort: preferred_reasoning_effort,
    },
  );

const isThreadOf = (conversationId: string) => (thread: ThreadItem) =>
  thread.kind !== 'room' && String(thread.id) === conversationId;

/** What the device knows of the conversation's own choice. */
function ownSelection(conversationId: string): ChatSelection | null {
  const known = [
    queryClient.getQueryData<Conversation>(recordKey(conversationId)),
    threadIn(queryClient.getQueryData(threadsQuery.queryKey), conversationId),
  ].find((one) => one?.chat_model);
  return known ? normalizeSelection({ model: known.chat_model, effort: known.reasoning_effort }) : null;
}

export function modelState({ user, conversationId, parameters }: ChatOpening) {
  const { sendModel, sendEffort } = parameters;
  const wanted = sendModel ? normalizeSelection({ model: sendModel, effort: sendEffort }) : null;
  const own = wanted ?? (conversationId === NEW_CHAT ? null : ownSelection(conversationId));
  const byDefault = accountDefault(user);
  return {
    selection: createStore(own ?? byDefault),
    choice: {
      accountDefault: byDefault,
      /** Steps with each change: late answers to older questions change nothing. */
      generation: 0,
      /** The conversation had a model of its own when it opened. */
      wasOwn: own !== null,
      /** The conversation whose model was chosen on this screen. */
      madeIn: wanted ? conversationId : null,
      /** The conversation that was shown last. */
      shownIn: conversationId,
    },
    pendingSwitch: createStore<PendingSwitch | null>(null),
    /** When the ring around the composer lit up last. */
    ignite: createStore(0),
  };
}

export function showSelection(chat: OpenChat, { model, effort }: ChatSelection) {
  const shown = chat.selection.get();
  if (shown.model !== model || shown.effort !== effort) chat.selection.set({ model, effort });
}

function rememberDefaultSelection(chat: OpenChat, selection: ChatSelection) {
  chat.choice.accountDefault = selection;
  queryClient.setQueryData(defaultKey(chat.user.id), selection);
}

/** The account's choice as the server has it, also when it was made on another device. */
async function readDefault(chat: OpenChat): Promise<ChatSelection> {
  const { preferred_model: model, preferred_reasoning_effort: effort } = await api.getPreferences();
  const selection = normalizeSelection({ model, effort });
  if (chat.mounted && isOwnChat(chat)) rememberDefaultSelection(chat, selection);
  return selection;
}

/** Nothing else was chosen since. */
function untilNextChoice(chat: OpenChat): () => boolean {
  const generation = chat.choice.generation;
  return () => chat.choice.generation === generation && isOwnChat(chat);
}

async function adoptDefault(chat: OpenChat) {
  const isNewest = untilNextChoice(chat);
  const selection = await readDefault(chat).catch(() => null);
  if (!selection || !isNewest() || chat.choice.wasOwn) return;
  if (!ownSelection(chat.conversationId.get())) showSelection(chat, selection);
}

/** Shows the model that the conversation is set to, here or elsewhere, until one is chosen on this screen. */
export function followSelection(chat: OpenChat): () => void {
  const id = chat.conversationId.get();
  const before = chat.choice.shownIn;
  chat.choice.shownIn = id;
  if (before !== id && before !== NEW_CHAT) {
    chat.choice.generation += 1;
    chat.choice.madeIn = null;
    chat.choice.wasOwn = false;
    showSelection(chat, chat.choice.accountDefault);
  }
  if (chat.parameters.get().sendModel) chat.surroundings.setParameters({ sendModel: '', sendEffort: '' });
  void adoptDefault(chat);

  const adopt = () => {
    const own = chat.choice.madeIn === id ? null : ownSelection(id);
    if (own) showSelection(chat, own);
  };
  adopt();
  return chat.record.subscribe(adopt);
}

const editRecord = (id: string, patch: Partial<Conversation>): CacheEdit => ({
  key: recordKey(id),
  exact: true,
  update: (data) => (isRecord(data) ? { ...data, ...patch } : data),
});

/**
 * Makes a choice current and saves it: with the conversation, or as the account's while nothing was said in it.
 * Guests of somebody else's chat have it for themselves.
 */
export async function applySelection(chat: OpenChat, wanted: StoredSelection): Promise<void> {
  const before = chat.selection.get();
  const selection = normalizeSelection(wanted);
  const { model, effort } = selection;
  const id = chat.conversationId.get();
  chat.choice.generation += 1;
  chat.choice.madeIn = id;
  const isNewest = untilNextChoice(chat);
  showSelection(chat, selection);
  if (isGuestRole(chat.memberRole.get())) return;

  const isUntouched = isNewChat(chat) || (chat.chatRows.get().length === 0 && !ownSelection(id));
  try {
    if (isUntouched) {
      rememberDefaultSelection(chat, selection);
      await api.updateChatSelection(model, effort);
    } else {
      const patch = { chat_model: model, reasoning_effort: effort };
      const edits = [editRecord(id, patch), editThreads(isThreadOf(id), patch)];
      await optimistic(queryClient, edits, () => api.updateConversationSelection(id, model, effort), [
        recordKey(id),
      ]);
    }
  } catch {
    const stands = isUntouched ? await readDefault(chat).catch(() => null) : before;
    if (stands && isNewest()) showSelection(chat, stands);
  }
}
