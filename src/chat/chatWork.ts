/*
 * Runs everything that goes on beside an open chat, and swaps the conversation that such a chat
 * shows. enterChat gives the same OpenChat to each starter in the list and collects the functions
 * that end the work; leaving calls them in reverse. The starters get nothing but the chat, so its
 * state is what they share. showConversation works inside that same OpenChat: it resets the state
 * for another conversation but doesn't itself end or restart the work.
 */
import { followBrowserSignIns } from './asks/browserSignIns';
import { rescueLostAnswers } from './asks/lostAnswers';
import { followConversation } from './conversation/followConversation';
import { followIncognito } from './conversation/incognitoChat';
import { createNewConversation } from './conversation/newConversation';
import { guardEntry } from './conversation/safeMode';
import { receiveLostPick } from './draft/attachmentActions';
import { keepDraft } from './draft/keepDraft';
import { preloadGeneratedImages } from './draft/preloadGeneratedImage';
import { uploadWhileWriting } from './draft/stagedUploads';
import { followFind } from './find/findInChat';
import { followSearchParameter } from './find/searchPage';
import { followHandoffs } from './from-other-screens/computerHandoffs';
import { takeRouteContent } from './from-other-screens/routeContent';
import { completeReplies } from './history/completeReplies';
import { followHistory } from './history/historyPages';
import { deleteWhenUnused } from './leaving/deleteWhenUnused';
import { holdAppUpdate } from './leaving/updateHold';
import { holdWhatsNew } from './leaving/whatsNewHold';
import { followRunPlace } from './model-and-computer/followRunPlace';
import { followSelection } from './model-and-computer/modelChoice';
import { restoreDontAskAgain } from './model-and-computer/switchRules';
import { type OpenChat, resetForConversation } from './openChat';
import { announceChanges } from './replies/announceChanges';
import { followBuilds } from './replies/buildJobs';
import { followActivity } from './replies/followActivity';
import { abandonStreamOnLeaving, cacheLiveRows, refreshFilesAfterReply } from './replies/liveReplyCaches';
import { reconcileHistory } from './replies/reconcileHistory';
import { watchForReplies } from './replies/rejoinWatchers';
import { moveLostEditToComposer } from './replies/unfinishedEdit';
import { followFocusParameters } from './scrolling/focusMessage';
import { keepScrollPositions } from './scrolling/keepScrollPositions';
import { autoSendQueued } from './sending/autoSend';
import { confirmOutbox } from './sending/confirmOutbox';
import { endEditsOnLeaving } from './sending/editedMessage';
import { followSteers } from './sending/returnedMessages';
import { sendOnceReady } from './sending/sendWaits';
import { isNewChat } from './state/chatIdentity';
import { followTitle } from './state/conversationContext';
import { followDroppedRows } from './state/droppedRows';
import { showSheet } from './state/openSheets';
import { registerShownChat } from './state/shownChats';
import { followCall } from './voice/followCall';
import { watchVoiceTake } from './voice/voiceTake';

/** Starts something that goes on while a chat is open, and returns how to end it. */
type StartWork = (chat: OpenChat) => (() => void) | undefined;

/**
 * The order counts: work starts from top to bottom and ends from bottom to top, so an entry can
 * rely on those above it at both moments. An entry that returns undefined has nothing to end.
 */
const BACKGROUND_WORK: readonly StartWork[] = [
  registerShownChat,
  followIncognito,
  restoreDontAskAgain,
  followSelection,
  guardEntry,
  deleteWhenUnused,
  createNewConversation,
  keepDraft,
  holdAppUpdate,
  holdWhatsNew,
  receiveLostPick,
  keepScrollPositions,
  followFocusParameters,
  followFind,
  followSearchParameter,
  cacheLiveRows,
  followDroppedRows,
  followConversation,
  followRunPlace,
  followBuilds,
  followBrowserSignIns,
  followTitle,
  followHistory,
  reconcileHistory,
  moveLostEditToComposer,
  rescueLostAnswers,
  completeReplies,
  abandonStreamOnLeaving,
  refreshFilesAfterReply,
  followActivity,
  followHandoffs,
  watchForReplies,
  announceChanges,
  preloadGeneratedImages,
  uploadWhileWriting,
  followSteers,
  endEditsOnLeaving,
  confirmOutbox,
  autoSendQueued,
  takeRouteContent,
  sendOnceReady,
  watchVoiceTake,
  followCall,
];

/**
 * Every call starts the whole list again, so the returned function has to be called before the
 * same chat is entered once more. A starter must not throw: the caller gets the way to end the
 * work only after all of them have run.
 */
export function enterChat(chat: OpenChat): () => void {
  // Set before any work starts, so that a starter already finds the chat mounted. Delayed steps
  // check it too, such as the timer that opens the sheet for attachments.
  chat.mounted = true;
  const ends = BACKGROUND_WORK.map((start) => start(chat));
  return () => {
    // Turned off first, so that whatever the ending work sets off already sees a chat that was
    // left.
    chat.mounted = false;
    // reverse() changes an array in place, so it gets a copy and ends keeps its order.
    for (const end of [...ends].reverse()) end?.();
  };
}

/** Shows another conversation on the same screen, for instance the one that a new chat has just got. */
export function showConversation(chat: OpenChat, conversationId: string) {
  // Without this, a repeated call for the conversation already on the screen would reset its
  // state.
  if (conversationId === chat.conversationId.get()) return;
  // The user may have opened a sheet before the new chat got its conversation.
  const sheet = isNewChat(chat) ? chat.openSheet.get() : null;
  // The sheet has to be read before this: afterwards the chat has its new id and no longer counts
  // as new.
  resetForConversation(chat, conversationId);
  // Only a sheet from a new chat is carried over. One that was open in an existing conversation
  // belongs to that conversation, so switching doesn't bring it back.
  if (sheet) showSheet(chat, sheet);
}
