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
import { keepRecording } from './takeFiles';
import { type TakePhase, type TakeRelease, VOICE_TOO_SHORT, voiceTakeIsTooShort } from './takeRules';
import type { VoiceCapture, VoiceTakeAudio } from './voiceCapture';

const RETRY_AFTER_MS = 300;
/** After these errors, a second attempt would fail in the same way. */
const PERMANENT_FAILURE = /^(mic-permission-|voice-capture-cancelled)/;

export type TakeProblem = 'voiceTooShort' | 'voiceFailed' | 'voiceNoSpeech' | 'micBusy';

/** A recording whose text is missing because a request failed. `isRefused`: the server answered with an error. */
type UntranscribedTake = { uri: string; isRefused: boolean };

/** The composer for which the user speaks. */
export type TakeHost = {
  recorder: () => FileRecorder | null;
  noteRecording?: NoteRecording;
  onWords: (words: string, release: TakeRelease) => void;
  /** If given, `send` sends the recording instead of its text. */
  onAudio?: (audio: VoiceTakeAudio) => void;
  onUntranscribed: (take: UntranscribedTake, release: TakeRelease) => void;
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
  /** Null until the user has finished speaking. */
  release: TakeRelease | null;
  partialText: string;
  untranscribed: UntranscribedTake | null;
};

/** Recording with the microphone of a composer, one take at a time. */
export function createSpokenTake() {
  const phase = createStore<TakePhase>('idle');
  const levels = createStore(emptyRecLevels());
  let current: Take | null = null;
  /** Resolves once the previous recording has released the microphone. */
  let microphoneReleased: Promise<unknown> = Promise.resolve();

  function end() {
    current = null;
    phase.set('idle');
  }

  function discard() {
    const take = current;
    if (!take) return;
    end();
    if (take.capture) microphoneReleased = take.capture.cancel().catch(() => {});
  }

  async function openMicrophone(take: Take, isCurrent: () => boolean): Promise<VoiceCapture | null> {
    const { recorder, noteRecording } = take.host();
    const options: VoiceCaptureOptions = {
      language: copyLang(getUiLanguage()),
      shouldStart: isCurrent,
      onPermissionRequest: (isAsking) => {
        take.asksForAccess = isAsking;
      },
      noteRecording,
      onLevel: (level) => isCurrent() && levels.set(pushRecLevel(levels.get(), level)),
      onPartial: (text) => {
        take.partialText = text;
      },
      // The text itself comes from `stop`.
      onFinal: (_text, untranscribedUri, outcome) => {
        if (!untranscribedUri) return;
        if (isCurrent()) take.untranscribed = { uri: untranscribedUri, isRefused: outcome === 'refused' };
        else removeFile(untranscribedUri).catch(() => {});
      },
    };
    try {
      return await startVoiceCapture(options, recorder);
    } catch (error) {
      const reason = error instanceof Error ? error.message : '';
      if (!isCurrent() || PERMANENT_FAILURE.test(reason)) throw error;
      await pause(RETRY_AFTER_MS);
      if (!isCurrent()) return null;
      return startVoiceCapture({ ...options, retryOf: reason || 'unknown' }, recorder);
    }
  }

  async function prepareTake(take: Take, previousReleased: Promise<unknown>): Promise<VoiceCapture | null> {
    const isCurrent = () => current === take;
    const agreed = await agreesToAiData();
    await previousReleased;
    if (!agreed || !isCurrent()) return null;
    const capture = await openMicrophone(take, isCurrent);
    if (isCurrent()) return capture;
    await capture?.cancel().catch(() => {});
    return null;
  }

  async function runTakeStart(take: Take) {
    const opening = prepareTake(take, microphoneReleased);
    // If this take is discarded meanwhile, the next one waits until its microphone has opened and closed again.
    microphoneReleased = opening.catch(() => {});
    try {
      const capture = await opening;
      if (current !== take) return;
      if (!capture) return end();
      Object.assign(take, { capture, startedAt: Date.now() });
      if (take.release) return await finishTake(take, capture);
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
      partialText: '',
      untranscribed: null,
    };
    levels.set(emptyRecLevels());
    phase.set('starting');
    void runTakeStart(current);
  }

  /** Ends the recording. The returned function passes the result to the composer. */
  async function handlerForResult(take: Take, capture: VoiceCapture): Promise<() => void> {
    const { host } = take;
    const reportProblem = (which: TakeProblem) => () => host().onProblem(which);
    if (take.release === 'send' && host().onAudio) {
      const isShort = voiceTakeIsTooShort(Date.now() - take.startedAt);
      const audio = await capture.finishAudio();
      if (audio.uri === VOICE_TOO_SHORT || (!audio.uri && isShort)) return reportProblem('voiceTooShort');
      return audio.uri ? () => host().onAudio?.(audio) : reportProblem('voiceFailed');
    }
    const words = (await capture.stop()).trim();
    const { untranscribed, release } = take;
    // The text received so far may be half a sentence, so the recording is kept instead.
    if (!words && untranscribed) {
      const { uri, isRefused } = untranscribed;
      // Without `noteRecording`, nothing may stay on the device.
      const keptUri = host().noteRecording ? await keepRecording(uri) : uri;
      return () => host().onUntranscribed({ uri: keptUri, isRefused }, release ?? 'text');
    }
    const heard = words || take.partialText.trim();
    return heard ? () => host().onWords(heard, release ?? 'text') : reportProblem('voiceNoSpeech');
  }

  async function finishTake(take: Take, capture: VoiceCapture) {
    const report = await handlerForResult(take, capture).catch(
      (error) => () => take.host().onProblem('voiceFailed', error),
    );
    if (current !== take) return;
    end();
    report();
  }

  /** A second call during the transcription can still change `text` to `send`. */
  async function finish(release: TakeRelease) {
    const take = current;
    if (!take) return;
    const wasReleased = take.release !== null;
    take.release = release;
    phase.set('transcribing');
    if (!wasReleased && take.capture) await finishTake(take, take.capture);
  }

  /** If the user leaves while speaking, the words so far are inserted as text. */
  function leave() {
    if (phase.get() === 'recording') void finish('text');
    else if (phase.get() === 'starting') discard();
  }

  return {
    phase,
    levels,
    start,
    finish,
    discard,
    leave,
    leaveApp() {
      if (!current?.asksForAccess) leave();
    },
  };
}

export type SpokenTake = ReturnType<typeof createSpokenTake>;
