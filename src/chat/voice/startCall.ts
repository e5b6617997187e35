import { agreesToAiData } from '@/api/request/gates/aiDataGate';
import { queryClient } from '@/cache/queryClient';
import { ensureIncognitoConversation } from '@/chat/conversation/incognitoConversation';
import { openPage } from '@/chat/draft/composerPages';
import { clearText } from '@/chat/draft/draft';
import { returnToComposer } from '@/chat/draft/returnToComposer';
import type { OpenChat } from '@/chat/openChat';
import { send } from '@/chat/sending/send';
import { isNewChat, stillShown } from '@/chat/state/chatIdentity';
import { chatsShowing, lastShownChat } from '@/chat/state/shownChats';
import { emptyDraft, isEmpty } from '@/composer/drafts/draft';
import { copyLang } from '@/i18n/languages';
import { getUiLanguage, t } from '@/i18n/translation';
import { copyNow } from '@/i18n/useCopy';
import { pause } from '@/lib/pause';
import { keyboard } from '@/platform/screen/keyboard';
import { afterSheetClose } from '@/ui/sheets/afterSheetClose';
import { loadVoiceCallPrefs } from '@/voice/call/callPreferences';
import { sharedVoiceCall } from '@/voice/call/session/sharedCall';
import { sendText, startCall, type VoiceCallHandlers } from '@/voice/call/session/voiceCall';
import { VOICE_COPY } from '@/voice/call/voiceCopy';
import { saveVoiceCallVoice } from '@/voice/voices/chosenVoice';
import { resolveVoice, type VoiceCallVoices } from '@/voice/voices/voiceList';
import { voiceCallVoicesKey } from '@/voice/voices/voiceListQuery';
import { voiceError } from './callErrors';
import type { CallOffers } from './callOffers';
import { callPlace } from './callPlace';
import { voiceDelegate } from './delegatedTask';

const SAVE_VOICE_TIMEOUT_MS = 1500;

const voicesOf = ({ user }: OpenChat) =>
  queryClient.getQueryData<VoiceCallVoices>(voiceCallVoicesKey(user.id, getUiLanguage()));

/** During the call, its chat may move to another screen or be closed. */
function handlersOf(chat: OpenChat, conversationId: string): VoiceCallHandlers {
  const shown = () => chatsShowing(conversationId).at(-1);
  return {
    onDelegate: (task) => voiceDelegate(shown(), task),
    onError: (code, message) => voiceError(shown() ?? lastShownChat() ?? chat, code, message),
    onUnsaid: (text) => returnToComposer(shown() ?? chat, conversationId, { ...emptyDraft(), text }),
  };
}

export const untilSheetsClose = () => new Promise<void>(afterSheetClose);

/**
 * What is said in an incognito chat must not be stored. Returns false if an incognito conversation can't be
 * created.
 */
export async function ensureIncognitoCall(chat: OpenChat): Promise<boolean> {
  const isReady = await ensureIncognitoConversation(chat);
  if (!isReady && chat.mounted) chat.surroundings.toast.show(t('conversations.createFailed'), 'error');
  return isReady;
}

const startingChats = new WeakSet<OpenChat>();

export async function startVoiceCall(chat: OpenChat, offers: CallOffers, chosenVoice = '') {
  if (callPlace(chat) || isNewChat(chat) || !offers.voice || startingChats.has(chat)) return;
  startingChats.add(chat);
  try {
    const isShown = stillShown(chat);
    if (!(await agreesToAiData())) return;
    const { background } = await loadVoiceCallPrefs();
    await untilSheetsClose();
    if (!isShown() || callPlace(chat)) return;
    keyboard.dismiss();
    const voices = voicesOf(chat);
    const hasChoice = voices !== undefined && voices.voices.length + voices.clones.length > 1;
    if (hasChoice && !chosenVoice && !voices.selected) return openPage(chat, 'voice');
    if (!(await ensureIncognitoCall(chat)) || callPlace(chat)) return;
    // Not awaited, so that the call can be ended and started again.
    void openCall(chat, offers, { voice: chosenVoice || resolveVoice(voices), background });
  } finally {
    startingChats.delete(chat);
  }
}

async function openCall(chat: OpenChat, offers: CallOffers, options: { voice: string; background: boolean }) {
  const copy = copyNow(VOICE_COPY);
  const conversationId = chat.conversationId.get();
  chat.surroundings.toast.hide();
  chat.callViewFull.set(true);
  const isStarted = await startCall(
    {
      ...options,
      conversationId,
      language: copyLang(getUiLanguage()),
      camera: offers.camera,
      screen: offers.screen,
      notificationTitle: copy.notificationTitle,
      notificationText: copy.notificationText,
      notificationEnd: copy.end,
      notificationChannel: copy.notificationChannel,
    },
    handlersOf(chat, conversationId),
  );
  if (!isStarted && callPlace(chat) !== 'here') chat.callViewFull.set(false);
}

/** Called when the user has chosen a voice for the first call. */
export function startCallWithVoice(chat: OpenChat, offers: CallOffers, voice: string) {
  const saved = saveVoiceCallVoice(chat.user.id, voice).catch(() => {});
  afterSheetClose(async () => {
    await Promise.race([saved, pause(SAVE_VOICE_TIMEOUT_MS)]);
    await startVoiceCall(chat, offers, voice);
  });
}

export function openVoiceCallChat(chat: OpenChat) {
  const { conversationId } = sharedVoiceCall();
  if (conversationId && callPlace(chat) === 'elsewhere') chat.surroundings.openChat(conversationId);
}

export function startOrShowCall(chat: OpenChat, offers: CallOffers) {
  if (callPlace(chat) === 'elsewhere') openVoiceCallChat(chat);
  else void startVoiceCall(chat, offers);
}

/**
 * Sends typed text into the call. Text that is too long or can't be sent stays in the composer. With a file
 * or a quote, the draft becomes a message of the chat.
 */
export function sendIntoCall(chat: OpenChat) {
  if (!isEmpty({ ...chat.draft.get(), text: '' })) return void send(chat);
  const unsentText = sendText(chat.draft.get().text);
  if (unsentText !== null) clearText(chat, unsentText);
}
