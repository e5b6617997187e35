import { ensureValidAccessToken } from '@/api/request/tokens/tokenLifecycle';
import { changeSpoken, spokenIn } from '@/conversations/calls/spokenRows';
import { conversationForgotten } from '@/conversations/messages/forgetConversation';
import {
  ImpactFeedbackStyle,
  impactAsync,
  NotificationFeedbackType,
  notificationAsync,
  selectionAsync,
} from '@/platform/screen/haptics';
import { setVoiceCallInProgress } from '@/platform/sound/callInProgress';
import { screenShareSupported, voiceCallSupported } from '@/platform/sound/callSound';
import type { CallSoundOptions } from '@/platform/sound/callSoundTypes';
import { readMicrophoneAccess, requestMicrophoneAccess } from '@/platform/sound/microphone';
import { onAppLeft } from '@/platform/system/appLeft';
import { appState } from '@/platform/system/appState';
import { holdUpdate } from '@/update/calm/holds';
import { type CallConnection, type CallConnectionEvents, openCallConnection } from './callConnection';
import { type CallWishes, callAddress, type VoiceCallMessage } from './callMessages';
import { leaveToChat, newTalk, rowsAfter, rowsAtEnd, type Talk, unfinishedWords } from './callRows';
import { callAfter, newCallRecord, shownState, type VoiceCallRecord } from './callState';
import { sharedVoiceCall, showCall, showLevel, showNoCall } from './sharedCall';
import { splitForCall } from './splitForCall';

const READY_WITHIN_MS = 20_000;
const SHARING_WITHIN_MS = 60_000;
const LONGEST_RESULT = 6000;
const UPDATE_HOLD = 'voice-call';

export type VoiceCallStartOptions = CallWishes & CallSoundOptions;

export type DelegatedTask = {
  text: string;
  noteShownInChat: () => void;
};
export type TaskResult = { ok: boolean; text: string };

export type VoiceCallHandlers = {
  onDelegate(task: DelegatedTask): Promise<TaskResult>;
  onError(code: string, message: string): void;
  /** Called with words that never reached the assistant. */
  onUnsaid(text: string): void;
};

/**
 * The app's only voice call. It continues on every screen, so async code checks that its call is still the
 * running one. `callConnection.ts` joins the server with the device's sound; `callState.ts` and `callRows.ts`
 * apply each message.
 */
type Call = {
  options: VoiceCallStartOptions;
  handlers: VoiceCallHandlers;
  talk: Talk;
  record: VoiceCallRecord;
  line: CallConnection | null;
  /** Typed texts that the server hasn't confirmed yet. */
  typed: string[];
  readyTimer?: ReturnType<typeof setTimeout>;
  sharingTimer?: ReturnType<typeof setTimeout>;
  stopWatching: () => void;
};

let running: Call | null = null;
let calls = 0;

function change(call: Call, changes: Partial<VoiceCallRecord>) {
  call.record = { ...call.record, ...changes };
  showCall({ state: shownState(call.record), pending: call.record.pending });
}

const isTyped = ({ type, typed }: VoiceCallMessage) => type === 'user_final' && typed;

/** After one of these messages, the server has decided how to handle the last text. */
const DECIDED: readonly VoiceCallMessage['type'][] = [
  'assistant_start',
  'chat_turn',
  'delegate',
  'saved',
  'error',
];

/**
 * Waits briefly until the server confirms texts typed just before the end. Texts that the server hands back
 * as tasks return to the composer, because the call is over. Null if there is nothing to wait for.
 */
function waitForTypedTexts({ line, typed }: Call): Promise<void> | null {
  if (!line || !typed.length) return null;
  const handedBack: string[] = [];
  let confirmed: string | undefined;
  const isLast = (message: VoiceCallMessage) => {
    if (isTyped(message)) confirmed = typed.shift();
    if (message.type === 'delegate' && confirmed) handedBack.push(confirmed);
    return !typed.length && DECIDED.includes(message.type);
  };
  return line.closeAfter(isLast)?.then(() => void typed.unshift(...handedBack)) ?? null;
}

function end(call: Call, { isBroken = false } = {}) {
  if (running !== call) return;
  running = null;
  clearTimeout(call.readyTimer);
  clearTimeout(call.sharingTimer);
  call.stopWatching();
  // After hanging up, unfinished speech counts as finished.
  const isHeard = !isBroken && (!call.record.pending || call.line?.say({ type: 'commit' }) === true);
  const waiting = waitForTypedTexts(call);
  call.line?.close();
  setVoiceCallInProgress(false);
  holdUpdate(UPDATE_HOLD, false);
  const { conversationId } = call.options;
  const unfinished = isHeard ? '' : unfinishedWords(spokenIn(conversationId), call.talk);
  changeSpoken(conversationId, (rows) => rowsAtEnd(rows, call.talk, { endedAt: Date.now(), isHeard }));
  showNoCall();
  const giveBack = () => {
    const unsaid = [...call.typed, unfinished].filter(Boolean).join('\n\n');
    if (unsaid) call.handlers.onUnsaid(unsaid);
  };
  if (waiting) void waiting.then(giveBack);
  else giveBack();
}

function fail(call: Call, code: string, message = '') {
  if (running !== call) return;
  end(call, { isBroken: true });
  call.handlers.onError(code, message);
}

async function runTask(call: Call, { id, turnId, text, task }: VoiceCallMessage) {
  const { conversationId } = call.options;
  change(call, { delegating: call.record.delegating + 1 });
  const noteShownInChat = () => changeSpoken(conversationId, (rows) => leaveToChat(rows, call.talk, turnId));
  const result = await call.handlers
    .onDelegate({ text: task || text, noteShownInChat })
    .catch((): TaskResult => ({ ok: false, text: '' }));
  if (running !== call) return;
  call.line?.say({
    type: 'delegate_result',
    id,
    text: result.text.slice(0, LONGEST_RESULT),
    ok: result.ok,
  });
  change(call, { delegating: call.record.delegating - 1 });
}

function hear(call: Call, message: VoiceCallMessage) {
  const { conversationId } = call.options;
  change(call, callAfter(call.record, message));
  changeSpoken(conversationId, (rows) => rowsAfter(rows, call.talk, message));
  if (message.type === 'ready') {
    clearTimeout(call.readyTimer);
    void notificationAsync(NotificationFeedbackType.Success);
  } else if (isTyped(message)) call.typed.shift();
  else if (message.type === 'delegate') void runTask(call, message);
  else if (message.type === 'error') {
    if (message.code === 'credits') call.handlers.onError(message.code, message.message);
    else fail(call, message.code, message.message);
  }
}

const eventsOf = (call: Call): CallConnectionEvents => ({
  onMessage: (message) => hear(call, message),
  onLevel(level, isPlaying) {
    if (isPlaying !== call.record.playing) {
      change(call, { playing: isPlaying, ...(isPlaying && { thinking: false }) });
    }
    showLevel(level);
  },
  onHold(held) {
    if (running === call) showCall({ held });
  },
  onClose(why) {
    if (why === 'broken') fail(call, 'closed');
    else end(call);
  },
});

async function microphoneRefusal(): Promise<'mic_denied' | 'mic_blocked' | null> {
  const before = await readMicrophoneAccess();
  if (before.granted) return null;
  const answer = await requestMicrophoneAccess().catch(() => null);
  if (answer?.granted) return null;
  return before.askable ? 'mic_denied' : 'mic_blocked';
}

/** Ends the previous call first. Resolves to false after a failure, which `onError` has reported. */
export async function startCall(
  options: VoiceCallStartOptions,
  handlers: VoiceCallHandlers,
): Promise<boolean> {
  if (!voiceCallSupported()) return false;
  endCall();
  calls += 1;
  const call: Call = {
    options,
    handlers,
    talk: newTalk(calls),
    record: newCallRecord(),
    line: null,
    typed: [],
    stopWatching: onAppLeft(() => endIfAway(call)),
  };
  running = call;
  setVoiceCallInProgress(true);
  holdUpdate(UPDATE_HOLD, true);
  const { conversationId, background } = options;
  showCall({ conversationId, state: 'connecting', endsAway: !background });

  const renewal = ensureValidAccessToken();
  try {
    const refusal = await microphoneRefusal();
    if (refusal) {
      fail(call, refusal);
      return false;
    }
    await renewal;
    if (running !== call) return false;
    const line = await openCallConnection(callAddress(options), options, eventsOf(call));
    if (running !== call) {
      line.close();
      return false;
    }
    line.setMuted(sharedVoiceCall().muted);
    call.line = line;
    showCall({ endsAway: !background || !line.background });
  } catch (error) {
    fail(call, 'start_failed', error instanceof Error ? error.message : '');
    return false;
  }
  call.readyTimer = setTimeout(() => fail(call, 'timeout'), READY_WITHIN_MS);
  return true;
}

export function endCall() {
  if (running) end(running);
}

conversationForgotten.subscribe((conversationId) => {
  if (running?.options.conversationId.toLowerCase() === conversationId.toLowerCase()) {
    running.typed = [];
    end(running);
  }
  changeSpoken(conversationId, () => []);
});

/** Calls that may not continue in the background end there, unless the user is sharing the screen. */
function endIfAway(call: Call) {
  const { endsAway, screen } = sharedVoiceCall();
  if (running === call && endsAway && screen === 'off' && appState.current() === 'background') end(call);
}

const readyCall = () => (running?.record.ready ? running : null);

export function toggleMute() {
  if (!running) return;
  const muted = !sharedVoiceCall().muted;
  showCall({ muted });
  running.line?.setMuted(muted);
  void selectionAsync();
}

/** Returns the part of the text that was too long, or null if nothing could be sent. */
export function sendText(text: string): string | null {
  const call = readyCall();
  const { said, rest } = splitForCall(text);
  if (!said || !call?.line?.say({ type: 'text', text: said })) return null;
  call.typed.push(said);
  return rest;
}

export function interrupt() {
  const call = readyCall();
  if (!call) return;
  void impactAsync(ImpactFeedbackStyle.Light);
  call.line?.interrupt();
}

/** Ends the user's turn without waiting for a pause. */
export function commit() {
  const call = readyCall();
  if (!call) return;
  void selectionAsync();
  call.line?.say({ type: 'commit' });
  change(call, { pending: false });
}

function sendPicture(source: 'camera' | 'screen', jpeg: string) {
  if (jpeg) readyCall()?.line?.say({ type: 'frame', jpeg, source });
}

export const sendFrame = (jpeg: string) => sendPicture('camera', jpeg);
export const cameraOff = () => void running?.line?.say({ type: 'camera', on: false });

function screenEnded(call: Call) {
  clearTimeout(call.sharingTimer);
  if (running !== call) return;
  showCall({ screen: 'off' });
  endIfAway(call);
}

export function stopScreen() {
  const call = running;
  if (!call || sharedVoiceCall().screen === 'off') return;
  call.line?.say({ type: 'screen', on: false, user: true });
  call.line?.stopSharing();
  screenEnded(call);
}

export async function startScreen(): Promise<boolean> {
  const call = readyCall();
  if (!call?.line || !screenShareSupported() || sharedVoiceCall().screen !== 'off') return false;
  showCall({ screen: 'starting' });
  call.sharingTimer = setTimeout(stopScreen, SHARING_WITHIN_MS);
  call.line.say({ type: 'screen', on: true, user: true });
  const isShared = await call.line
    .shareScreen((jpeg) => sendPicture('screen', jpeg), stopScreen)
    .catch(() => false);
  clearTimeout(call.sharingTimer);
  const isWanted = running === call && sharedVoiceCall().screen === 'starting';
  if (isShared && isWanted) showCall({ screen: 'on' });
  else if (isShared) call.line.stopSharing();
  else if (isWanted) screenEnded(call);
  return isShared && isWanted;
}
