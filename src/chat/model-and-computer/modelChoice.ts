import { api } from '@/api/api';
import { queryClient } from '@/cache/queryClient';
import { retryUntilAnswered } from '@/cache/queryRetries';
import type { OpenChat } from '@/chat/openChat';
import { type ChatOpening, isChatUserSignedIn, isNewChat, NEW_CHAT } from '@/chat/state/chatIdentity';
import type { ChatSelection } from '@/conversations/models/chatModels';
import {
  defaultSelectionKey,
  knownDefaultSelection,
  knownSelection,
  normalizeSelection,
  readDefaultSelection,
  type StoredSelection,
  saveSelection,
} from '@/conversations/threads/chatSelections';
import { createStore } from '@/lib/store';
import { isGuestRole } from '@/sharing/membership/chatPeople';

/** `effortSwitch`: the model stays the same, and only its effort changes. */
export type PendingSwitch = ChatSelection & { effortSwitch: boolean };

export function modelState({ user, conversationId, parameters }: ChatOpening) {
  const { sendModel, sendEffort } = parameters;
  const fromRoute = sendModel ? normalizeSelection({ model: sendModel, effort: sendEffort }) : null;
  const chatSelection = fromRoute ?? (conversationId === NEW_CHAT ? null : knownSelection(conversationId));
  const accountDefault = knownDefaultSelection(user);
  return {
    selection: createStore(chatSelection ?? accountDefault),
    choice: {
      accountDefault,
      /** Increased with each choice, so that responses to older requests are ignored. */
      generation: 0,
      /** Whether the chat opened with a model of its own, not with the account's default. */
      hasOwnModel: chatSelection !== null,
      /** The conversation for which a model was chosen on this screen. */
      madeIn: fromRoute ? conversationId : null,
      /** The conversation on screen when a model was last shown. */
      conversationId,
    },
    /** The choice that the user has yet to confirm, because it costs more. */
    pendingSwitch: createStore<PendingSwitch | null>(null),
    /** When the highest effort was chosen, which the model button celebrates with an animation. */
    ignite: createStore(0),
  };
}

export function showSelection(chat: OpenChat, { model, effort }: ChatSelection) {
  const shown = chat.selection.get();
  if (shown.model !== model || shown.effort !== effort) chat.selection.set({ model, effort });
}

function rememberDefaultSelection(chat: OpenChat, selection: ChatSelection) {
  chat.choice.accountDefault = selection;
  queryClient.setQueryData(defaultSelectionKey(chat.user.id), selection);
}

async function readDefault(chat: OpenChat): Promise<ChatSelection> {
  const selection = await readDefaultSelection();
  if (chat.mounted && isChatUserSignedIn(chat)) rememberDefaultSelection(chat, selection);
  return selection;
}

/** The returned function tells whether the user has made no other choice since. */
function createChoiceCheck(chat: OpenChat): () => boolean {
  const generation = chat.choice.generation;
  return () => chat.choice.generation === generation && isChatUserSignedIn(chat);
}

async function adoptDefault(chat: OpenChat) {
  const isNewest = createChoiceCheck(chat);
  const isWanted = () => chat.mounted && isNewest();
  const selection = await retryUntilAnswered(() => readDefault(chat), isWanted).catch(() => null);
  if (!selection || !isNewest() || chat.choice.hasOwnModel) return;
  if (!knownSelection(chat.conversationId.get())) showSelection(chat, selection);
}

/** Shows the model that is saved for the chat, or the account's default. */
export function followSelection(chat: OpenChat): () => void {
  const id = chat.conversationId.get();
  const previousId = chat.choice.conversationId;
  chat.choice.conversationId = id;
  if (previousId !== id && previousId !== NEW_CHAT) {
    chat.choice.generation += 1;
    chat.choice.madeIn = null;
    chat.choice.hasOwnModel = false;
    showSelection(chat, chat.choice.accountDefault);
  }
  if (chat.parameters.get().sendModel) chat.surroundings.setParameters({ sendModel: '', sendEffort: '' });
  void adoptDefault(chat);

  const showSaved = () => {
    const saved = chat.choice.madeIn === id ? null : knownSelection(id);
    if (saved) showSelection(chat, saved);
  };
  showSaved();
  return chat.record.subscribe(showSaved);
}

/**
 * Saves the choice for the conversation, or as the account's default if the chat is empty. For guests of a
 * shared chat, nothing is saved.
 */
export async function applySelection(chat: OpenChat, wanted: StoredSelection): Promise<void> {
  const before = chat.selection.get();
  const selection = normalizeSelection(wanted);
  const id = chat.conversationId.get();
  chat.choice.generation += 1;
  chat.choice.madeIn = id;
  const isNewest = createChoiceCheck(chat);
  showSelection(chat, selection);
  if (isGuestRole(chat.memberRole.get())) return;

  const isEmptyChat = isNewChat(chat) || (chat.chatRows.get().length === 0 && !knownSelection(id));
  try {
    if (isEmptyChat) {
      rememberDefaultSelection(chat, selection);
      await api.updateChatSelection(selection.model, selection.effort);
    } else {
      await saveSelection(id, selection);
    }
  } catch {
    const savedSelection = isEmptyChat ? await readDefault(chat).catch(() => null) : before;
    if (savedSelection && isNewest()) showSelection(chat, savedSelection);
  }
}
