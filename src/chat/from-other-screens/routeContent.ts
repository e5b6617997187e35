import { api } from '@/api/api';
import { chooseSkill, toggleConnector } from '@/chat/draft/atMenuActions';
import { openPage } from '@/chat/draft/composerPages';
import { selectInComposer } from '@/chat/draft/composerText';
import { changeDraft, hasDraft, noteSuggestedChip, suggestText } from '@/chat/draft/draft';
import type { OpenChat } from '@/chat/openChat';
import { takeRequest } from '@/chat/requests/stagedRequests';
import { isChatUserSignedIn } from '@/chat/state/chatIdentity';
import { perChat } from '@/chat/state/perChat';
import { COMPOSER_MAX_HEIGHT } from '@/composer/input/composerHeight';
import { t } from '@/i18n/translation';
import { screenSize } from '@/platform/screen/screenSize';
import { firstRoutineSlot } from '@/routines/in-chat/chatTemplate';
import { isModalOpen } from '@/ui/layout/openModals';
import { updateIsShown } from '@/update/release/updateSheets';
import {
  canTakeRequest,
  moveUnsentRequestsToDraft,
  sendRequest,
  sendWaitingRequest,
  takeSharedFiles,
} from './sharedFiles';

const SELECT_SLOT_MS = 350;
const SELECT_AGAIN_MS = 120;

const takenValues = perChat(() => new Map<string, string>());

/** Route parameters are cleared with a delay, so a value is taken only once until its parameter is empty. */
const isNewValue = (chat: OpenChat, kind: string, ...values: readonly (string | undefined)[]) => {
  const lastValues = takenValues(chat);
  const key = values.some(Boolean) ? JSON.stringify(values) : '';
  if ((lastValues.get(kind) ?? '') === key) return false;
  lastValues.set(kind, key);
  return key !== '';
};

/** The text that was put into the composer last, until the user has seen all of it. */
const proposals = perChat(() => ({ text: '' }));

/** Only an empty composer is filled. */
function fillComposer(chat: OpenChat, text: string | undefined, isShared = false) {
  if (!text || hasDraft(chat)) return;
  proposals(chat).text = text;
  if (isShared) changeDraft(chat, { text });
  else suggestText(chat, text);
}

/**
 * Opens a text from outside in full screen if the composer can't show all of it, so that nothing is sent
 * unread.
 */
function showLongText(chat: OpenChat) {
  const proposal = proposals(chat);
  const maxVisibleHeight = Math.min(COMPOSER_MAX_HEIGHT, screenSize.window().height / 2);
  if (chat.composerHeight.get() < maxVisibleHeight || chat.draft.get().text !== proposal.text) return;
  proposal.text = '';
  openPage(chat, 'reader');
}

function takeApp(chat: OpenChat) {
  const {
    improveAppId: id,
    improveAppToken: token,
    improveAppTitle: title = '',
    improveAppUrl: url,
    improvePrefill,
  } = chat.parameters.get();
  if (!isNewValue(chat, 'app', id, improvePrefill) || !id) return;
  chat.surroundings.setParameters({
    improveAppId: '',
    improveAppToken: '',
    improveAppTitle: '',
    improveAppUrl: '',
    improvePrefill: '',
  });
  fillComposer(chat, improvePrefill);
  changeDraft(chat, { pendingApp: { id, title, token: token || null, url: url || null } });
}

/**
 * A text from a link is only suggested: it is stored once the user changes it. Otherwise, the next new chat
 * would show it below the user's own draft. Text that the user shared is stored at once.
 */
function takeTexts(chat: OpenChat) {
  const { createPrefill, sendText: sharedText, outsideText } = chat.parameters.get();
  const text = createPrefill || sharedText || outsideText;
  if (!isNewValue(chat, 'text', text)) return;
  chat.surroundings.setParameters({ createPrefill: '', sendText: '', outsideText: '' });
  fillComposer(chat, text, text === sharedText);
  if (createPrefill) selectSlot(chat, createPrefill);
}

/** Selects the first placeholder of a prepared text, such as 【day】 in "every 【day】". */
function selectSlot(chat: OpenChat, text: string) {
  const slot = firstRoutineSlot(text);
  if (!slot) return;
  const select = () => {
    if (!chat.mounted || isModalOpen() || updateIsShown() || chat.draft.get().text !== text) return false;
    chat.composerInput?.focus();
    selectInComposer(chat, slot.start, slot.end);
    return true;
  };
  // Some phones move the caret again when the keyboard has opened.
  setTimeout(() => select() && setTimeout(select, SELECT_AGAIN_MS), SELECT_SLOT_MS);
}

function takeFiles(chat: OpenChat) {
  const key = chat.parameters.get().sharedFilesKey;
  if (key && isNewValue(chat, 'files', key)) takeSharedFiles(chat, key);
  // Without new files: an earlier request may have been waiting until now.
  else sendWaitingRequest(chat);
}

function takeStagedRequest(chat: OpenChat) {
  const key = chat.parameters.get().sendNonce;
  if (!key || !canTakeRequest(chat)) return;
  chat.surroundings.setParameters({ sendNonce: '' });
  const text = takeRequest(key);
  if (!text) return;
  void sendRequest(chat, { text });
}

async function takeConnector(chat: OpenChat, id: string) {
  const found = await api.getSocialPlatform(id, { ownerId: chat.user.id });
  const isChosen = chat.draft.get().mentionChips.some((chip) => chip.id === found.id);
  if (!isChatUserSignedIn(chat) || isChosen) return;
  noteSuggestedChip(chat, found.id);
  toggleConnector(chat, found);
}

async function takeSkill(chat: OpenChat, id: string) {
  const found = await api.getSkill(id, { ownerId: chat.user.id });
  if (!isChatUserSignedIn(chat)) return;
  noteSuggestedChip(chat, found.id);
  chooseSkill(chat, found);
}

function takeChips(chat: OpenChat) {
  const { createMention, createSkill } = chat.parameters.get();
  if (!isNewValue(chat, 'chips', createMention, createSkill)) return;
  chat.surroundings.setParameters({ createMention: '', createSkill: '' });
  const reportFailure = (loading: Promise<void>) =>
    loading.catch(() => chat.surroundings.toast.show(t('common.loadFailed'), 'error'));
  if (createMention) void reportFailure(takeConnector(chat, createMention));
  if (createSkill) void reportFailure(takeSkill(chat, createSkill));
}

/** Puts what other screens, links and apps have added to the chat's route into the composer, or sends it. */
export function takeRouteContent(chat: OpenChat): () => void {
  const takeAll = () => {
    takeApp(chat);
    takeTexts(chat);
    takeChips(chat);
    takeFiles(chat);
    takeStagedRequest(chat);
  };
  takeAll();
  const stops = [
    // A request can't be sent before the history and the run place are known, so each change tries again.
    ...[chat.parameters, chat.historyQuery, chat.runPlaceKnown].map((value) => value.subscribe(takeAll)),
    chat.composerHeight.subscribe(() => showLongText(chat)),
  ];
  return () => {
    for (const stop of stops) stop();
    // Deferred, because a new chat is unmounted and mounted again at once when its conversation is created.
    queueMicrotask(() => !chat.mounted && void moveUnsentRequestsToDraft(chat));
  };
}
