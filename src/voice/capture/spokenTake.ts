import { agreesToAiData } from '@/api/request/gates/aiDataGate';
import { copyLang } from '@/i18n/languages';
import { getUiLanguage } from '@/i18n/translation';
import { pause } from '@/lib/pause';
import { createStore } from '@/lib/store';
import { removeFile } from '@/platform/files/fileSystem';
import { selectionAsync } from '@/platform/screen/haptics';
import type { FileRecorder } from '@/platform/sound/audioRecorder';
import { voiceCallInProgress } from '@/platform/sound/callInProgress';
import { micPermissionHandled } from '../microphonePermission';
import { emptyRecLevels, pushRecLevel } from './levelMeter';
import type { NoteRecording } from './partialRecording';
import { startVoiceCapture, type VoiceCaptureOptions } from './startVoiceCapture';
import { type TakePhase, type TakeRelease, VOICE_TOO_SHORT, voiceTakeIsTooShort } from './takeRules';
import type { VoiceCapture, VoiceTakeAudio } from './voiceCapture';

const RETRY_AFTER_MS = 300;
/** After these errors, a second attempt would fail in the same way. */
const FINAL_FAILURE = /^(mic-permission-|voice-capture-cancelled)/;

export type TakeProblem = 'voiceTooShort' | 'voiceFailed' | 'voiceNoSpeech' | 'micBusy';

type UnheardTake = { uri: string; isRefused: boolean };

export type TakeHost = {
  recorder: () => FileRecorder | null;
  noteRecording?: NoteRecording;
  onWords: (words: string, release: TakeRelease) => void;
  /** If given, `send` sends the recording instead of its text. */
  onAudio?: (audio: VoiceTakeAudio) => void;
  onUnheard: (take: UnheardTake, release: TakeRelease) => void;
  onProblem: (problem: TakeProblem, error?: unknown) => void;
};

type Take = {
  host: () => TakeHost;
  capture: VoiceCapture | null;
  startedAt: number;
  /**
   * The system's question for permission may put the app into the background, which must not end the
   * recording.
   */
  asksForAccess: boolean;
  release: TakeRelease | null;
  heard: string;
  unheard: UnheardTake | null;
};

export function createSpokenTake() {
  const phase = createStore<TakePhase>('idle');
  const levels = createStore(emptyRecLevels());
  let current: Take | null = null;
  /** Resolves once the previous recording has released the microphone. */
  let leaving: Promise<unknown> = Promise.resolve();

  function end() {
    current = null;
    phase.set('idle');
  }

  function drop() {
    const take = current;
    if (!take) return;
    end();
    if (take.capture) leaving = take.capture.cancel().catch(() => {});
  }

  async function openMicrophone(take: Take, isCurrent: () => boolean): Promise<VoiceCapture | null> {
    const { recorder, noteRecording } = take.host();
    const options: VoiceCaptureOptions = {
      language: copyLang(getUiLanguage()),
      shouldStart: isCurrent,
      onPermissionRequest: (isUp) => {
        take.asksForAccess = isUp;
      },
      noteRecording,
      onLevel: (level) => isCurrent() && levels.set(pushRecLevel(levels.get(), level)),
      onPartial: (text) => {
        take.heard = text;
      },
      onFinal: (_, uri, outcome) => {
        if (!uri) return;
        if (isCurrent()) take.unheard = { uri, isRefused: outcome === 'refused' };
        else removeFile(uri).catch(() => {});
      },
    };
    try {
      return await startVoiceCapture(options, recorder);
    } catch (error) {
      const reason = error instanceof Error ? error.message : '';
      if (!isCurrent() || FINAL_FAILURE.test(reason)) throw error;
      await pause(RETRY_AFTER_MS);
      if (!isCurrent()) return null;
      return startVoiceCapture({ ...options, retryOf: reason || 'unknown' }, recorder);
    }
  }

  async function open(take: Take, last: Promise<unknown>): Promise<VoiceCapture | null> {
    const isCurrent = () => current === take;
    const agreed = await agreesToAiData();
    await last;
    if (!agreed || !isCurrent()) return null;
    const capture = await openMicrophone(take, isCurrent);
    if (isCurrent()) return capture;
    await capture?.cancel().catch(() => {});
    return null;
  }

  async function runTakeStart(take: Take) {
    const opening = open(take, leaving);
    leaving = opening.catch(() => {});
    try {
      const capture = await opening;
      if (current !== take) return;
      if (!capture) return end();
      Object.assign(take, { capture, startedAt: Date.now() });
      if (take.release) return await conclude(take, capture);
      phase.set('recording');
      void selectionAsync();
    } catch (error) {
      if (current !== take) return;
      end();
      if (!micPermissionHandled(error)) take.host().onProblem('voiceFailed', error);
    }
  }

  function start(host: () => TakeHost) {
    if (current) return;
    if (voiceCallInProgress()) return host().onProblem('micBusy');
    current = {
      host,
      capture: null,
      startedAt: 0,
      asksForAccess: false,
      release: null,
      heard: '',
      unheard: null,
    };
    levels.set(emptyRecLevels());
    phase.set('starting');
    void runTakeStart(current);
  }

  async function resultOf(take: Take, capture: VoiceCapture): Promise<() => void> {
    const { host } = take;
    const problem = (which: TakeProblem) => () => host().onProblem(which);
    if (take.release === 'send' && host().onAudio) {
      const isShort = voiceTakeIsTooShort(Date.now() - take.startedAt);
      const audio = await capture.finishAudio();
      if (audio.uri === VOICE_TOO_SHORT || (!audio.uri && isShort)) return problem('voiceTooShort');
      return audio.uri ? () => host().onAudio?.(audio) : problem('voiceFailed');
    }
    const words = (await capture.stop()).trim();
    const { unheard, release } = take;
    // The text received so far may be half a sentence, so the recording is kept instead.
    if (!words && unheard) return () => host().onUnheard(unheard, release ?? 'text');
    const heard = words || take.heard.trim();
    return heard ? () => host().onWords(heard, release ?? 'text') : problem('voiceNoSpeech');
  }

  async function conclude(take: Take, capture: VoiceCapture) {
    const tell = await resultOf(take, capture).catch(
      (error) => () => take.host().onProblem('voiceFailed', error),
    );
    if (current !== take) return;
    end();
    tell();
  }

  /** A second call during the transcription can still change `text` to `send`. */
  async function finish(release: TakeRelease) {
    const take = current;
    if (!take) return;
    const wasReleased = take.release !== null;
    take.release = release;
    phase.set('transcribing');
    if (!wasReleased && take.capture) await conclude(take, take.capture);
  }

  /** If the user leaves while speaking, the words so far are inserted as text. */
  function leave() {
    if (phase.get() === 'recording') void finish('text');
    else if (phase.get() === 'starting') drop();
  }

  return {
    phase,
    levels,
    start,
    finish,
    drop,
    leave,
    leaveApp() {
      if (!current?.asksForAccess) leave();
    },
  };
}

export type SpokenTake = ReturnType<typeof createSpokenTake>;
