import { keepLostAnswers } from './asks/lostAnswers';
import { takeLostPick } from './composer-bar/attachmentActions';
import { keepDraft } from './composer-bar/keepDraft';
import { holdAppUpdate } from './composer-bar/updateHold';
import { followTitle } from './conversation/conversationContext';
import { followConversation } from './conversation/followConversation';
import { followIncognito } from './conversation/incognitoChat';
import { deleteWhenUnused } from './conversation/leavingChat';
import { createNewConversation } from './conversation/newConversation';
import { goOnAsNewChat } from './conversation/reopenedNewChat';
import { followFind } from './find/findInChat';
import { followSearchParameter } from './find/searchPage';
import { completeReplies } from './history/completeReplies';
import { followHistory } from './history/historyPages';
import { followBrowserSignIns } from './live/browserSignIns';
import { followBuilds } from './live/buildJobs';
import { followHandoffs } from './live/computerHandoffs';
import { keepLiveCaches, leaveStream, refreshMadeFiles } from './live/liveReplyWiring';
import { speakNews } from './live/spokenNews';
import { showSheet } from './menus/openSheets';
import { followSelection } from './model-choice/modelChoice';
import { readSwitchAcks } from './model-choice/switchRules';
import { type OpenChat, startOver } from './openChat';
import { isNewChat } from './opening/chatIdentity';
import { takeHandIns } from './opening/routeHandIns';
import { guardEntry } from './opening/safeMode';
import { noteShown } from './opening/shownChats';
import { keepLostEdit } from './reply/leftEdit';
import { followActivity } from './resume/followActivity';
import { reconcileHistory } from './resume/reconcileHistory';
import { watchForReplies } from './resume/rejoinWatchers';
import { followRunPlace } from './run-place/followRunPlace';
import { followFocusParameters } from './scrolling/focusMessage';
import { keepPlaces } from './scrolling/pinUpkeep';
import { preloadGeneratedImages } from './sending/attachments/preloadGeneratedImage';
import { stageUploads } from './sending/attachments/stagedUploads';
import { autoSendQueued } from './sending/queue/autoSend';
import { confirmOutbox } from './sending/queue/confirmOutbox';
import { sendOnceReady } from './sending/sendWaits';
import { followSteers } from './sending/steering/returnedMessages';
import { followDroppedRows } from './transcript/droppedRows';
import { followCall } from './voice/followCall';
import { watchVoiceTake } from './voice/voiceTake';

/** Something that goes on while a conversation is on screen. Gives back how it ends. */
type Work = (chat: OpenChat) => (() => void) | undefined;

/** Started in this order, ended in the opposite one. */
const WORK: readonly Work[] = [
  noteShown,
  followIncognito,
  readSwitchAcks,
  followSelection,
  guardEntry,
  deleteWhenUnused,
  createNewConversation,
  keepDraft,
  goOnAsNewChat,
  holdAppUpdate,
  takeLostPick,
  keepPlaces,
  followFocusParameters,
  followFind,
  followSearchParameter,
  keepLiveCaches,
  followDroppedRows,
  followConversation,
  followRunPlace,
  followBuilds,
  followBrowserSignIns,
  followTitle,
  followHistory,
  reconcileHistory,
  keepLostEdit,
  keepLostAnswers,
  completeReplies,
  leaveStream,
  refreshMadeFiles,
  followActivity,
  followHandoffs,
  watchForReplies,
  speakNews,
  preloadGeneratedImages,
  stageUploads,
  followSteers,
  confirmOutbox,
  autoSendQueued,
  takeHandIns,
  sendOnceReady,
  watchVoiceTake,
  followCall,
];

/** The screen is there: begins all that belongs to its conversation. Gives back what ends it. */
export function enterChat(chat: OpenChat): () => void {
  chat.mounted = true;
  const ends = WORK.map((start) => start(chat));
  return () => {
    chat.mounted = false;
    for (const end of [...ends].reverse()) end?.();
  };
}

/** Shows another conversation on the same screen, or the one that a new chat has got. */
export function showConversation(chat: OpenChat, conversationId: string) {
  if (conversationId === chat.conversationId.get()) return;
  // What was opened in a new chat stays open while that gets its conversation.
  const sheet = isNewChat(chat) ? chat.openSheet.get() : null;
  startOver(chat, conversationId);
  if (sheet) showSheet(chat, sheet);
}
