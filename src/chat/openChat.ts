import type { ComposerDraft } from '@/composer/drafts/composerDrafts';
import { isRecord } from '@/lib/isRecord';
import { createStore, type Store } from '@/lib/store';
import { askState } from './asks/askState';
import { composerState, unsentContent } from './draft/composerState';
import { newChatDraftName } from './draft/draftNames';
import { draftAtOpening } from './draft/keepDraft';
import { findState } from './find/findState';
import { firstRows } from './history/firstRows';
import { historyState } from './history/historyState';
import { modelState } from './model-and-computer/modelChoice';
import { newChatComputers, runPlaceState } from './model-and-computer/runPlace';
import { replyState } from './replies/replyState';
import { type ChatOpening, chatIdentity, entryGuard, NEW_CHAT } from './state/chatIdentity';
import { conversationState, creationState } from './state/conversationState';
import { disclosureState } from './state/disclosureState';
import { liveReplyState, seedLiveNow } from './state/liveReplyState';
import { openSheets } from './state/openSheets';
import { scrollingState, scrollMeasures } from './state/scrollingState';
import { draftWaitState, sendingState } from './state/sendingState';
import { chatsShowing } from './state/shownChats';
import { transcriptState, transcriptViews } from './state/transcriptState';
import { callState } from './voice/callState';
import { voiceState } from './voice/voiceState';

type UnsentContent = ReturnType<typeof unsentContent>;

/**
 * Screens that show the same chat share what is written there. `unsent` has the same stores as the rest of the
 * result, so that the next screen can take them over.
 */
function contentAtOpening(id: string, kept: ComposerDraft | null): UnsentContent & { unsent: UnsentContent } {
  const sameChat = id === NEW_CHAT ? undefined : chatsShowing(id).at(-1);
  const unsent = sameChat?.unsent ?? unsentContent(kept);
  return { unsent, ...unsent };
}

/** State that stays when the conversation changes: a new chat gets its conversation while the user is typing. */
const lastingState = (opening: ChatOpening, draft: ComposerDraft | null, newDraftName: string) => ({
  conversationId: createStore(opening.conversationId),
  parameters: createStore(opening.parameters),
  screenFocused: createStore(false),
  mounted: false,
  ...chatIdentity(opening),
  ...creationState(draft?.writtenIn === opening.conversationId),
  ...contentAtOpening(opening.conversationId, draft),
  ...composerState(newDraftName),
  ...draftWaitState(draft),
  ...voiceState(),
  ...callState(),
  ...modelState(opening),
  ...scrollMeasures(),
  ...transcriptViews(),
  ...newChatComputers(),
});

function stateOfConversation(conversationId: string) {
  const rows = firstRows(conversationId);
  return {
    ...entryGuard(),
    ...conversationState(),
    ...historyState(),
    ...transcriptState(rows),
    ...disclosureState(),
    ...liveReplyState(seedLiveNow(conversationId), rows),
    ...scrollingState(),
    ...sendingState(),
    ...askState(),
    ...replyState(),
    ...openSheets(),
    ...runPlaceState(),
    ...findState(),
  };
}

/**
 * The whole state of one chat screen: stores for what views render, plain fields for everything else. Each
 * folder declares its own part, and changes it with functions that take the chat.
 */
export type OpenChat = ReturnType<typeof lastingState> & ReturnType<typeof stateOfConversation>;

export function createOpenChat(opening: ChatOpening): OpenChat {
  const { user, conversationId, parameters } = opening;
  const newDraftName = newChatDraftName(user.id, conversationId, parameters);
  const draft = draftAtOpening(user.id, conversationId, newDraftName);
  return { ...lastingState(opening, draft, newDraftName), ...stateOfConversation(conversationId) };
}

const isStore = (value: unknown): value is Store<unknown> =>
  isRecord(value) && 'subscribe' in value && 'set' in value;

/** Replaces the state that belongs to the conversation. Stores stay the same, because views subscribe to them. */
export function resetForConversation(chat: OpenChat, conversationId: string) {
  chat.conversationId.set(conversationId);
  for (const [name, value] of Object.entries(stateOfConversation(conversationId))) {
    const current: unknown = Reflect.get(chat, name);
    if (isStore(current) && isStore(value)) current.set(value.get());
    else Reflect.set(chat, name, value);
  }
}
