import { subscribeNetworkReconnect } from '@/api/connection/reconnects';
import { agreesToAiData } from '@/api/request/gates/aiDataGate';
import type { OpenChat } from '@/chat/openChat';
import { isIncognito } from '@/chat/outbox/chatOutbox';
import { userErrorMessage } from '@/i18n/errorWording';
import { getUiLanguage, t } from '@/i18n/translation';
import { copyNow } from '@/i18n/useCopy';
import { pause } from '@/lib/pause';
import { removeFile } from '@/platform/files/fileSystem';
import { selectionAsync } from '@/platform/screen/haptics';
import { keyboard } from '@/platform/screen/keyboard';
import { voiceCallInProgress } from '@/platform/sound/callInProgress';
import { appState } from '@/platform/system/appState';
import { VOICE_COPY } from '@/voice/call/voiceCopy';
import { emptyRecLevels, pushRecLevel } from '@/voice/capture/levelMeter';
import { startVoiceCapture, type VoiceCaptureOptions } from '@/voice/capture/startVoiceCapture';
import { mayHoldWords, type TakeOutcome } from '@/voice/capture/takeFiles';
import type { TakeRelease } from '@/voice/capture/takeRules';
import { micPermissionHandled } from '@/voice/microphonePermission';
import { keepTake, noteChatRecording, retryVoiceTake, takeWords } from './keptTake';
import type { VoiceTake } from './voiceState';

const RETRY_AFTER_MS = 300;
/** Trying again changes nothing about these. */
const FINAL_FAILURE = /^(mic-permission-|voice-capture-cancelled)/;

/** The chats whose microphone is being opened. */
const starting = new WeakSet<OpenChat>();

const isCurrent = (chat: OpenChat, take: VoiceTake) => chat.voiceTake === take;

function drop(chat: OpenChat) {
  chat.voiceTake = null;
  chat.takePhase.set('idle');
}

const tellFailure = (chat: OpenChat, error: unknown) =>
  chat.surroundings.toast.show(userErrorMessage(error, t('capture.voiceFailed')), 'error');

export function cancelVoiceTake(chat: OpenChat) {
  const take = chat.voiceTake;
  if (!take) return;
  drop(chat);
  take.handle?.cancel().catch(() => {});
}

function takeResult(chat: OpenChat, take: VoiceTake, text: string, uri?: string | null, how?: TakeOutcome) {
  if (!isCurrent(chat, take)) {
    // Cancelled while its words were looked for.
    if (uri) removeFile(uri).catch(() => {});
    return;
  }
  drop(chat);
  if (text) return takeWords(chat, text, take.base, take.release);
  if (mayHoldWords(how) && uri) {
    // Its own bar tells of it.
    const release = chat.isGone ? 'text' : (take.release ?? 'text');
    keepTake(chat, { uri, base: take.base, release, isRefused: how === 'refused' });
  } else if (chat.mounted) chat.surroundings.toast.show(t('capture.voiceNoSpeech'), 'error');
}

async function openMicrophone(chat: OpenChat, take: VoiceTake) {
  const options: VoiceCaptureOptions = {
    language: getUiLanguage(),
    onPermissionRequest: (isUp) => {
      take.permissionPending = isUp;
    },
    shouldStart: () => isCurrent(chat, take),
    // Nothing of an incognito chat stays on the device.
    noteRecording: isIncognito(chat) ? undefined : (uri) => noteChatRecording(chat, uri),
    onLevel(level) {
      if (isCurrent(chat, take) && !take.release)
        chat.takeLevels.set(pushRecLevel(chat.takeLevels.get(), level));
    },
    onFinal: (text, uri, outcome) => takeResult(chat, take, text, uri, outcome),
  };
  const recorder = () => {
    chat.fallbackRecorderMounted.set(true);
    return chat.fallbackRecorder;
  };
  try {
    return await startVoiceCapture(options, recorder);
  } catch (error) {
    const reason = error instanceof Error ? error.message : '';
    if (!isCurrent(chat, take) || FINAL_FAILURE.test(reason)) throw error;
    await pause(RETRY_AFTER_MS);
    if (!isCurrent(chat, take)) return null;
    return startVoiceCapture({ ...options, retryOf: reason || 'unknown' }, recorder);
  }
}

async function runTakeStart(chat: OpenChat, take: VoiceTake) {
  starting.add(chat);
  try {
    const agreed = await agreesToAiData();
    if (!isCurrent(chat, take)) return;
    if (!agreed) return cancelVoiceTake(chat);

    const handle = await openMicrophone(chat, take);
    if (!handle) return;
    if (!isCurrent(chat, take)) return void handle.cancel().catch(() => {});
    take.handle = handle;
    if (take.release) return void (await handle.stop());
    chat.takePhase.set('recording');
    selectionAsync();
  } catch (error) {
    if (!isCurrent(chat, take)) return;
    cancelVoiceTake(chat);
    if (!micPermissionHandled(error)) tellFailure(chat, error);
  } finally {
    starting.delete(chat);
  }
}

/** The microphone button. */
export function beginVoiceTake(chat: OpenChat) {
  if (chat.voiceTake || starting.has(chat) || chat.retakeBusy.get()) return;
  if (voiceCallInProgress()) return chat.surroundings.toast.info(copyNow(VOICE_COPY).micBusy);
  const take: VoiceTake = {
    conversationId: chat.conversationId.get(),
    handle: null,
    permissionPending: false,
    release: null,
    base: chat.draft.get().text,
  };
  chat.voiceTake = take;
  keyboard.dismiss();
  chat.takeLevels.set(emptyRecLevels());
  chat.takePhase.set('starting');
  void runTakeStart(chat, take);
}

/** Ends the take. Whoever asks for the text and then to send it before it is there, sends it. */
export function finishTake(chat: OpenChat, release: TakeRelease) {
  const take = chat.voiceTake;
  if (!take) return;
  const wasReleased = take.release !== null;
  take.release = release;
  chat.takePhase.set('transcribing');
  if (wasReleased || !take.handle) return;
  take.handle.stop().catch((error) => {
    if (!isCurrent(chat, take)) return;
    cancelVoiceTake(chat);
    tellFailure(chat, error);
  });
}

/** Whoever leaves while speaking, or is called away, finds what was said as text. */
function leaveTake(chat: OpenChat) {
  const take = chat.voiceTake;
  if (!take || take.release) return;
  if (take.handle) finishTake(chat, 'text');
  else cancelVoiceTake(chat);
}

/** Ends takes that their chat has left. */
export function watchVoiceTake(chat: OpenChat): () => void {
  const take = chat.voiceTake;
  const isElsewhere =
    take && take.conversationId !== 'new' && take.conversationId !== chat.conversationId.get();
  if (isElsewhere) cancelVoiceTake(chat);
  const stops = [
    chat.screenFocused.subscribe(() => !chat.screenFocused.get() && leaveTake(chat)),
    // The question for the microphone puts the app into the background, too.
    appState.subscribe(
      (phase) => phase === 'background' && !chat.voiceTake?.permissionPending && leaveTake(chat),
    ),
    subscribeNetworkReconnect(() => void retryVoiceTake(chat)),
  ];
  return () => {
    for (const stop of stops) stop();
    // A new chat that gets its conversation is there again at once.
    queueMicrotask(() => !chat.mounted && leaveTake(chat));
  };
}
