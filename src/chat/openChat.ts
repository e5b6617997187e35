import type { KeptDraft } from '@/composer/drafts/composerDrafts';
import { isRecord } from '@/lib/isRecord';
import type { Store } from '@/lib/store';
import { composerState } from './composer-bar/composerState';
import { draftAtOpening } from './composer-bar/keepDraft';
import { conversationState, creationState } from './conversation/conversationState';
import { firstRows } from './history/firstRows';
import { historyGeneration, historyState } from './history/historyState';
import { liveReplyState, seedLiveNow } from './live/liveReplyState';
import { openSheets } from './menus/openSheets';
import { modelState } from './model-choice/modelChoice';
import { type ChatOpening, chatIdentity, entryGuard } from './opening/chatIdentity';
import { replyState } from './reply/replyState';
import { newChatComputers, runPlaceState } from './run-place/runPlace';
import { scrollingState, transcriptViews } from './scrolling/scrollingState';
import { fileUploads, sendingState, sendWaits } from './sending/sendingState';
import { voiceState } from './voice/voiceState';

/** What the screen keeps, whichever conversation it shows: a new chat gets its conversation while people type. */
const lastingState = (opening: ChatOpening, draft: KeptDraft | null) => ({
  ...chatIdentity(opening),
  ...creationState(),
  ...composerState(draft),
  ...fileUploads(draft),
  ...sendWaits(),
  ...voiceState(),
  ...modelState(opening),
  ...transcriptViews(),
  ...historyGeneration(),
  ...newChatComputers(),
});

/** What starts over with each conversation. */
const stateOfConversation = (conversationId: string) => ({
  ...entryGuard(),
  ...conversationState(),
  ...historyState(firstRows(conversationId)),
  ...liveReplyState(seedLiveNow(conversationId)),
  ...scrollingState(),
  ...sendingState(),
  ...replyState(),
  ...openSheets(),
  ...runPlaceState(),
});

/**
 * All that one chat screen knows. Stores are what somebody draws; plain fields are for code that runs later. Each
 * folder declares its own and changes it with functions that take the chat.
 */
export type OpenChat = ReturnType<typeof lastingState> & ReturnType<typeof stateOfConversation>;

export function createOpenChat(opening: ChatOpening): OpenChat {
  const { user, conversationId, parameters } = opening;
  const draft = draftAtOpening(user.id, conversationId, parameters);
  return { ...lastingState(opening, draft), ...stateOfConversation(conversationId) };
}

const isStore = (value: unknown): value is Store<unknown> =>
  isRecord(value) && 'subscribe' in value && 'set' in value;

/** The screen goes on with another conversation, of which nothing is known yet. */
export function startOver(chat: OpenChat, conversationId: string) {
  chat.conversationId.set(conversationId);
  for (const [name, value] of Object.entries(stateOfConversation(conversationId))) {
    const held: unknown = Reflect.get(chat, name);
    // Whoever subscribed to a store goes on listening to it.
    if (isStore(held) && isStore(value)) held.set(value.get());
    else Reflect.set(chat, name, value);
  }
}
