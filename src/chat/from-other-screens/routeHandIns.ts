import { api } from '@/api/api';
import { chooseSkill, toggleConnector } from '@/chat/draft/atMenuActions';
import { openPage } from '@/chat/draft/composerPages';
import { selectInComposer } from '@/chat/draft/composerText';
import { changeDraft, hasDraft, suggestText } from '@/chat/draft/draft';
import type { OpenChat } from '@/chat/openChat';
import { takeRequest } from '@/chat/requests/stagedRequests';
import { isChatUserSignedIn } from '@/chat/state/chatIdentity';
import { COMPOSER_MAX_HEIGHT } from '@/composer/input/composerHeight';
import { t } from '@/i18n/translation';
import { memoize } from '@/lib/memoize';
import { screenSize } from '@/platform/screen/screenSize';
import { firstRoutineSlot } from '@/routines/in-chat/chatTemplate';
import { isModalOpen } from '@/ui/layout/openModals';
import { updateIsShown } from '@/update/release/updateSheets';
import { keepUnsentRequests, mayHandIn, sendHandedIn, sendSharedFiles, takeSharedFiles } from './sharedFiles';

const SELECT_SLOT_MS = 350;
const SELECT_AGAIN_MS = 120;

const takenValues = memoize((_: OpenChat) => new Map<string, string>());

/** Route parameters are cleared with a delay, so a value is taken only once until its parameter is empty. */
const isNewValue = (chat: OpenChat, kind: string, ...given: readonly (string | undefined)[]) => {
  const handedIn = takenValues(chat);
  const key = given.some(Boolean) ? JSON.stringify(given) : '';
  if ((handedIn.get(kind) ?? '') === key) return false;
  handedIn.set(kind, key);
  return key !== '';
};

const proposed = memoize((_: OpenChat) => ({ text: '' }));

function propose(chat: OpenChat, text: string | undefined, isShared = false) {
  if (!text || hasDraft(chat)) return;
  proposed(chat).text = text;
  if (isShared) changeDraft(chat, { text });
  else suggestText(chat, text);
}

/**
 * Opens a text from outside in full screen if the composer can't show all of it, so that nothing is sent
 * unread.
 */
function showWhole(chat: OpenChat) {
  const unseen = proposed(chat);
  const mostShown = Math.min(COMPOSER_MAX_HEIGHT, screenSize.window().height / 2);
  if (chat.composerHeight.get() < mostShown || chat.draft.get().text !== unseen.text) return;
  unseen.text = '';
  openPage(chat, 'reader');
}

function takeApp(chat: OpenChat) {
  const { improveAppId: id, improvePrefill, ...given } = chat.parameters.get();
  if (!isNewValue(chat, 'app', id, improvePrefill) || !id) return;
  chat.surroundings.setParameters({
    improveAppId: '',
    improveAppToken: '',
    improveAppTitle: '',
    improveAppUrl: '',
    improvePrefill: '',
  });
  const { improveAppTitle: title = '', improveAppToken: token, improveAppUrl: url } = given;
  propose(chat, improvePrefill);
  changeDraft(chat, { pendingApp: { id, title, token: token || null, url: url || null } });
}

/**
 * An untouched text from a link isn't stored: the next new chat would append it to the user's own draft.
 * Content that the user shared has a draft of its own.
 */
function takeTexts(chat: OpenChat) {
  const { createPrefill, sendText: sharedText, outsideText } = chat.parameters.get();
  const text = createPrefill || sharedText || outsideText;
  if (!isNewValue(chat, 'text', text)) return;
  chat.surroundings.setParameters({ createPrefill: '', sendText: '', outsideText: '' });
  propose(chat, text, text === sharedText);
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
  else sendSharedFiles(chat);
}

function takeStagedRequest(chat: OpenChat) {
  const key = chat.parameters.get().sendNonce;
  if (!key || !mayHandIn(chat)) return;
  chat.surroundings.setParameters({ sendNonce: '' });
  const text = takeRequest(key);
  if (!text) return;
  void sendHandedIn(chat, { text });
}

async function takeConnector(chat: OpenChat, id: string) {
  const found = await api.getSocialPlatform(id, { ownerId: chat.user.id });
  const isChosen = chat.draft.get().mentionChips.some((chip) => chip.id === found.id);
  if (isChatUserSignedIn(chat) && !isChosen) toggleConnector(chat, found);
}

async function takeSkill(chat: OpenChat, id: string) {
  const found = await api.getSkill(id, { ownerId: chat.user.id });
  if (isChatUserSignedIn(chat)) chooseSkill(chat, found);
}

function takeChips(chat: OpenChat) {
  const { createMention, createSkill } = chat.parameters.get();
  if (!isNewValue(chat, 'chips', createMention, createSkill)) return;
  chat.surroundings.setParameters({ createMention: '', createSkill: '' });
  const orSay = (taken: Promise<void>) =>
    taken.catch(() => chat.surroundings.toast.show(t('common.loadFailed'), 'error'));
  if (createMention) void orSay(takeConnector(chat, createMention));
  if (createSkill) void orSay(takeSkill(chat, createSkill));
}

export function takeHandIns(chat: OpenChat): () => void {
  const look = () => {
    takeApp(chat);
    takeTexts(chat);
    takeChips(chat);
    takeFiles(chat);
    takeStagedRequest(chat);
  };
  look();
  const stops = [
    ...[chat.parameters, chat.historyQuery, chat.runPlaceKnown].map((value) => value.subscribe(look)),
    chat.composerHeight.subscribe(() => showWhole(chat)),
  ];
  return () => {
    for (const stop of stops) stop();
    // Deferred, because a new chat is unmounted and mounted again at once when its conversation is created.
    queueMicrotask(() => !chat.mounted && void keepUnsentRequests(chat));
  };
}
