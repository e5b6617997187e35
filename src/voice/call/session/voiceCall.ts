/*
 * Runs a voice call from the microphone question to the handover of unsent words. Starting it
 * creates a call object and opens a connection, whose events update the call's record, the
 * transcript rows and the shared state that screens read. Each way to end a call leads to the same
 * cleanup, which runs once because it first gives up the module's reference to the call. Code that
 * resumes after waiting compares its own call with that reference, since another call may have
 * started meanwhile. Most commands to the server need the 'ready' message first.
 */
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
import { type CallParameters, callAddress, type VoiceCallMessage } from './callMessages';
import { type CallTurns, hideSpoken, newCallTurns, rowsAfter, rowsAtEnd, unfinishedWords } from './callRows';
import { applyCallMessage, callStateOf, newCallRecord, type VoiceCallRecord } from './callState';
import { clearSharedCall, sharedVoiceCall, updateCallLevel, updateSharedCall } from './sharedCall';
import { splitForCall } from './splitForCall';

const READY_TIMEOUT_MS = 20_000;
const SHARING_TIMEOUT_MS = 60_000;
const MAX_RESULT_LENGTH = 6000;
/** While this hold is set, no app update reloads the app. */
const UPDATE_HOLD = 'voice-call';

export type VoiceCallStartOptions = CallParameters & CallSoundOptions;

/** A task that the assistant hands from the call to the chat. */
export type DelegatedTask = {
  text: string;
  /** Call this when the chat shows the task, so that the spoken words aren't shown there as well. */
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
  turns: CallTurns;
  record: VoiceCallRecord;
  /**
   * Null until the connection has opened, so a call can be muted or ended before it has one.
   */
  connection: CallConnection | null;
  /** Typed texts that the server hasn't confirmed yet. */
  typed: string[];
  readyTimer?: ReturnType<typeof setTimeout>;
  sharingTimer?: ReturnType<typeof setTimeout>;
  stopWatching: () => void;
};

/**
 * Cleared at the start of the cleanup; a call that is no longer stored here must not change the
 * shared state.
 */
let currentCall: Call | null = null;
/**
 * Goes into the row ids, so that turn 1 of a second call doesn't overwrite turn 1 of the first.
 */
let callCount = 0;

/**
 * Changes to the record go through here, because the shared state is derived from it and would
 * otherwise be out of date.
 */
function updateRecord(call: Call, changes: Partial<VoiceCallRecord>) {
  call.record = { ...call.record, ...changes };
  updateSharedCall({ state: callStateOf(call.record), pending: call.record.pending });
}

const isTyped = ({ type, typed }: VoiceCallMessage) => type === 'user_final' && typed;

/** After one of these messages, the server has decided how to handle the last text. */
const DECIDING_TYPES: readonly VoiceCallMessage['type'][] = [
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
function waitForTypedTexts({ connection, typed }: Call): Promise<void> | null {
  // This is the call's own array, not a copy: what is removed or put back below is what the
  // cleanup later returns to the user.
  if (!connection || !typed.length) return null;
  const returned: string[] = [];
  let confirmed: string | undefined;
  /** Returns true when there is nothing more to wait for. */
  const noteMessage = (message: VoiceCallMessage) => {
    // The server's confirmations are matched to typed texts by order, oldest first.
    if (isTyped(message)) confirmed = typed.shift();
    if (message.type === 'delegate' && confirmed) returned.push(confirmed);
    // An empty list isn't enough: the last text has been confirmed, but may still come back as a
    // task.
    return !typed.length && DECIDING_TYPES.includes(message.type);
  };
  // Returned texts go in front to keep the typing order. If A was confirmed and handed back while
  // B was never confirmed, the list ends as A, B.
  return connection.closeAfter(noteMessage)?.then(() => void typed.unshift(...returned)) ?? null;
}

function finishCall(call: Call, { isBroken = false } = {}) {
  if (currentCall !== call) return;
  // Must come first: closing the connection can report back through `onClose`, which then finds
  // that the call is already over.
  currentCall = null;
  clearTimeout(call.readyTimer);
  clearTimeout(call.sharingTimer);
  call.stopWatching();
  // After hanging up, unfinished speech counts as finished.
  const isAllReceived =
    !isBroken && (!call.record.pending || call.connection?.send({ type: 'commit' }) === true);
  // Has to be set up before the connection is closed, as it listens for the last messages.
  const waiting = waitForTypedTexts(call);
  call.connection?.close();
  setVoiceCallInProgress(false);
  holdUpdate(UPDATE_HOLD, false);
  const { conversationId } = call.options;
  // Read before the next statement, which removes the row with these words.
  const unfinished = isAllReceived ? '' : unfinishedWords(spokenIn(conversationId), call.turns);
  changeSpoken(conversationId, (rows) => rowsAtEnd(rows, call.turns, { endedAt: Date.now(), isAllReceived }));
  clearSharedCall();
  // Typed texts come before unfinished speech, separated by blank lines. It reads the list only
  // when it runs, so it sees what the wait has changed.
  const returnUnsaidTexts = () => {
    const unsaid = [...call.typed, unfinished].filter(Boolean).join('\n\n');
    if (unsaid) call.handlers.onUnsaid(unsaid);
  };
  if (waiting) void waiting.then(returnUnsaidTexts);
  else returnUnsaidTexts();
}

function fail(call: Call, code: string, message = '') {
  if (currentCall !== call) return;
  // The call is already over when the handler hears of the error, so the handler can start a new
  // one.
  finishCall(call, { isBroken: true });
  call.handlers.onError(code, message);
}

async function runTask(call: Call, { id, turnId, text, task }: VoiceCallMessage) {
  const { conversationId } = call.options;
  // A count instead of a flag, because several tasks can run at once; the state stays 'working'
  // until the last one is done.
  updateRecord(call, { delegating: call.record.delegating + 1 });
  const noteShownInChat = () => changeSpoken(conversationId, (rows) => hideSpoken(rows, call.turns, turnId));
  // A rejected task becomes a failed result, so the server gets a reply and the count goes down
  // again.
  const result = await call.handlers
    .onDelegate({ text: task || text, noteShownInChat })
    .catch((): TaskResult => ({ ok: false, text: '' }));
  // The task may outlast the call, and its result must not reach a later one.
  if (currentCall !== call) return;
  call.connection?.send({
    type: 'delegate_result',
    id,
    text: result.text.slice(0, MAX_RESULT_LENGTH),
    ok: result.ok,
  });
  updateRecord(call, { delegating: call.record.delegating - 1 });
}

function handleMessage(call: Call, message: VoiceCallMessage) {
  const { conversationId } = call.options;
  updateRecord(call, applyCallMessage(call.record, message));
  changeSpoken(conversationId, (rows) => rowsAfter(rows, call.turns, message));
  if (message.type === 'ready') {
    clearTimeout(call.readyTimer);
    void notificationAsync(NotificationFeedbackType.Success);
  } else if (isTyped(message)) call.typed.shift();
  else if (message.type === 'delegate') void runTask(call, message);
  else if (message.type === 'error') {
    // This error is reported, but the call goes on. Other codes end it.
    if (message.code === 'credits') call.handlers.onError(message.code, message.message);
    else fail(call, message.code, message.message);
  }
}

const eventsOf = (call: Call): CallConnectionEvents => ({
  onMessage: (message) => handleMessage(call, message),
  onLevel(level, isPlaying) {
    // Levels arrive often, so the record is touched only when playback starts or stops. Clearing
    // `thinking` at the start makes the state go from 'speaking' to 'listening' when the sound
    // ends, not back to 'thinking'.
    if (isPlaying !== call.record.playing) {
      updateRecord(call, { playing: isPlaying, ...(isPlaying && { thinking: false }) });
    }
    updateCallLevel(level);
  },
  onHold(held) {
    if (currentCall === call) updateSharedCall({ held });
  },
  onClose(why) {
    if (why === 'broken') fail(call, 'closed');
    else finishCall(call);
  },
});

/**
 * Null means that access is granted. The refusal is 'mic_blocked' if the system could no longer
 * ask before this request, otherwise 'mic_denied'. A request that throws counts as refused.
 */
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
  callCount += 1;
  const call: Call = {
    options,
    handlers,
    turns: newCallTurns(callCount),
    record: newCallRecord(),
    connection: null,
    typed: [],
    stopWatching: onAppLeft(() => endIfInBackground(call)),
  };
  currentCall = call;
  setVoiceCallInProgress(true);
  holdUpdate(UPDATE_HOLD, true);
  const { conversationId, background } = options;
  updateSharedCall({ conversationId, state: 'connecting', endsInBackground: !background });

  // Started before the microphone question, so that the token is renewed while the user decides.
  // It is awaited before the address is built, because the address contains the token.
  const renewal = ensureValidAccessToken();
  try {
    const refusal = await microphoneRefusal();
    if (refusal) {
      fail(call, refusal);
      return false;
    }
    await renewal;
    if (currentCall !== call) return false;
    const connection = await openCallConnection(callAddress(options), options, eventsOf(call));
    // The user may have hung up while the connection was opening. The cleanup couldn't close it
    // then, as the call didn't hold it yet.
    if (currentCall !== call) {
      connection.close();
      return false;
    }
    // Applies a mute that was switched on while connecting.
    connection.setMuted(sharedVoiceCall().muted);
    call.connection = connection;
    // Background use needs both the option and a connection that supports it; until now only the
    // option was known.
    updateSharedCall({ endsInBackground: !background || !connection.background });
  } catch (error) {
    fail(call, 'start_failed', error instanceof Error ? error.message : '');
    return false;
  }
  // An open connection doesn't make a call: the server must also report 'ready' within 20 seconds.
  call.readyTimer = setTimeout(() => fail(call, 'timeout'), READY_TIMEOUT_MS);
  return true;
}

export function endCall() {
  if (currentCall) finishCall(currentCall);
}

conversationForgotten.subscribe((conversationId) => {
  if (currentCall?.options.conversationId.toLowerCase() === conversationId.toLowerCase()) {
    // Emptied first, so that the cleanup doesn't hand typed texts of a forgotten conversation
    // back.
    currentCall.typed = [];
    finishCall(currentCall);
  }
  // Comes after the cleanup, which still writes to these rows, and also runs when no call is
  // active.
  changeSpoken(conversationId, () => []);
});

/** Calls that may not continue in the background end there, unless the user is sharing the screen. */
function endIfInBackground(call: Call) {
  // A share that is still starting protects the call too, as only 'off' lets it end.
  const { endsInBackground, screen } = sharedVoiceCall();
  if (currentCall === call && endsInBackground && screen === 'off' && appState.current() === 'background')
    finishCall(call);
}

const readyCall = () => (currentCall?.record.ready ? currentCall : null);

export function toggleMute() {
  if (!currentCall) return;
  const muted = !sharedVoiceCall().muted;
  updateSharedCall({ muted });
  currentCall.connection?.setMuted(muted);
  void selectionAsync();
}

/** Returns the part of the text that was too long, or null if nothing could be sent. */
export function sendText(text: string): string | null {
  const call = readyCall();
  const { toSend, rest } = splitForCall(text);
  // Null tells the caller to keep the whole text, while an empty string means that all of it was
  // sent. Of 4500 letters without a space, 2000 are sent and 2500 returned.
  if (!toSend || !call?.connection?.send({ type: 'text', text: toSend })) return null;
  call.typed.push(toSend);
  return rest;
}

export function interrupt() {
  const call = readyCall();
  if (!call) return;
  void impactAsync(ImpactFeedbackStyle.Light);
  call.connection?.interrupt();
}

/** Ends the user's turn without waiting for a pause. */
export function commit() {
  const call = readyCall();
  if (!call) return;
  void selectionAsync();
  call.connection?.send({ type: 'commit' });
  // Set at once instead of waiting for the server's confirmation; further partial words set it
  // again.
  updateRecord(call, { pending: false });
}

function sendPicture(source: 'camera' | 'screen', jpeg: string) {
  if (jpeg) readyCall()?.connection?.send({ type: 'frame', jpeg, source });
}

export const sendFrame = (jpeg: string) => sendPicture('camera', jpeg);
export const cameraOff = () => void currentCall?.connection?.send({ type: 'camera', on: false });

function handleScreenEnd(call: Call) {
  clearTimeout(call.sharingTimer);
  if (currentCall !== call) return;
  updateSharedCall({ screen: 'off' });
  // With sharing over, nothing keeps the call alive in the background, so the check is repeated
  // after the state is 'off'.
  endIfInBackground(call);
}

export function stopScreen() {
  const call = currentCall;
  // Also reached from the timer and from the end of sharing itself, so a repeated call must do
  // nothing.
  if (!call || sharedVoiceCall().screen === 'off') return;
  call.connection?.send({ type: 'screen', on: false, user: true });
  call.connection?.stopSharing();
  handleScreenEnd(call);
}

export async function startScreen(): Promise<boolean> {
  const call = readyCall();
  if (!call?.connection || !screenShareSupported() || sharedVoiceCall().screen !== 'off') return false;
  updateSharedCall({ screen: 'starting' });
  // Gives up if the device hasn't answered the request to share within a minute.
  call.sharingTimer = setTimeout(stopScreen, SHARING_TIMEOUT_MS);
  call.connection.send({ type: 'screen', on: true, user: true });
  const isShared = await call.connection
    .shareScreen((jpeg) => sendPicture('screen', jpeg), stopScreen)
    .catch(() => false);
  clearTimeout(call.sharingTimer);
  // While the device was asking, the user may have stopped sharing or ended the call. A share
  // granted after that is stopped again instead of being shown as on.
  const isStillStarting = currentCall === call && sharedVoiceCall().screen === 'starting';
  if (isShared && isStillStarting) updateSharedCall({ screen: 'on' });
  else if (isShared) call.connection.stopSharing();
  else if (isStillStarting) handleScreenEnd(call);
  return isShared && isStillStarting;
}
