import { agreesToAiData } from '@/api/request/gates/aiDataGate';
import type { KeptTake } from '@/composer/drafts/composerDrafts';
import { getUiLanguage } from '@/i18n/translation';
import { createStore } from '@/lib/store';
import { removeFile } from '@/platform/files/fileSystem';
import { selectionAsync } from '@/platform/screen/haptics';
import type { FileRecorder } from '@/platform/sound/audioRecorder';
import { voiceCallInProgress } from '@/platform/sound/callInProgress';
import { emptyRecLevels, pushRecLevel } from '@/voice/capture/levelMeter';
import type { NoteRecording } from '@/voice/capture/recordingSoFar';
import { startVoiceCapture } from '@/voice/capture/startVoiceCapture';
import {
  type TakePhase,
  type TakeRelease,
  VOICE_TOO_SHORT,
  voiceTakeIsTooShort,
} from '@/voice/capture/takeRules';
import type { VoiceCapture, VoiceTakeAudio } from '@/voice/capture/voiceCapture';
import { micPermissionHandled } from '@/voice/microphonePermission';

export type TakeProblem = 'voiceTooShort' | 'voiceFailed' | 'voiceNoSpeech' | 'micBusy';

/** What a take needs to know of its composer, at the moment when it asks. */
export type TakeHost = {
  recorder: FileRecorder | null;
  /** What is sent goes out as it was spoken. */
  sendsAudio: boolean;
  onWords: (words: string, release: TakeRelease) => void;
  onAudio: (audio: VoiceTakeAudio) => void;
  onProblem: (problem: TakeProblem) => void;
  onKept: (take: KeptTake) => void;
  noteRecording: NoteRecording;
};

type Take = {
  /** Missing until the microphone is open. */
  capture: VoiceCapture | null;
  startedAt: number;
  /** The system asks for the microphone: that may put the app into the background. */
  asksForAccess: boolean;
  /** What was understood while somebody spoke. */
  heard: string;
  /** Holds what could not be understood. */
  kept?: KeptTake;
};

/** One voice take after another. Whatever comes of a take that was dropped is passed over. */
export function createComposerTake(host: () => TakeHost) {
  const phase = createStore<TakePhase>('idle');
  const levels = createStore(emptyRecLevels());
  let current: Take | null = null;
  /** The last take lets go of the microphone. */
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

  async function open(take: Take): Promise<VoiceCapture | null> {
    const isCurrent = () => current === take;
    const agreed = await agreesToAiData();
    await leaving;
    if (!agreed || !isCurrent()) return null;
    const capture = await startVoiceCapture(
      {
        language: getUiLanguage(),
        shouldStart: isCurrent,
        onPermissionRequest: (isUp) => {
          take.asksForAccess = isUp;
        },
        noteRecording: (uri) => host().noteRecording(uri),
        onLevel: (level) => isCurrent() && levels.set(pushRecLevel(levels.get(), level)),
        onPartial: (text) => {
          take.heard = text;
        },
        onFinal: (_, uri, outcome) => {
          if (!uri) return;
          if (isCurrent()) take.kept = { uri, base: '', release: 'text', isRefused: outcome === 'refused' };
          else removeFile(uri).catch(() => {});
        },
      },
      () => host().recorder,
    );
    if (isCurrent()) return capture;
    leaving = capture.cancel().catch(() => {});
    return null;
  }

  async function start() {
    if (current) return;
    if (voiceCallInProgress()) return host().onProblem('micBusy');
    const take: Take = { capture: null, startedAt: 0, asksForAccess: false, heard: '' };
    current = take;
    levels.set(emptyRecLevels());
    phase.set('starting');
    try {
      const capture = await open(take);
      if (current !== take) return;
      if (!capture) return end();
      Object.assign(take, { capture, startedAt: Date.now() });
      phase.set('recording');
      void selectionAsync();
    } catch (error) {
      if (current !== take) return;
      end();
      if (!micPermissionHandled(error)) host().onProblem('voiceFailed');
    }
  }

  /** What the composer is to be told once the take is over. */
  async function resultOf(take: Take, capture: VoiceCapture, release: TakeRelease): Promise<() => void> {
    const problem = (which: TakeProblem) => () => host().onProblem(which);
    if (release === 'send' && host().sendsAudio) {
      const isShort = voiceTakeIsTooShort(Date.now() - take.startedAt);
      const audio = await capture.finishAudio();
      if (audio.uri === VOICE_TOO_SHORT || (!audio.uri && isShort)) return problem('voiceTooShort');
      return audio.uri ? () => host().onAudio(audio) : problem('voiceFailed');
    }
    const words = (await capture.stop()).trim();
    const { kept } = take;
    // What was heard on the way may be half a sentence.
    if (!words && kept) return () => host().onKept(kept);
    const heard = words || take.heard.trim();
    return heard ? () => host().onWords(heard, release) : problem('voiceNoSpeech');
  }

  /** Ends the take. One whose microphone isn't open yet holds nothing: it is dropped. */
  async function finish(release: TakeRelease) {
    const take = current;
    if (!take || phase.get() === 'transcribing') return;
    if (!take.capture) return drop();
    phase.set('transcribing');
    const tell = await resultOf(take, take.capture, release).catch(
      () => () => host().onProblem('voiceFailed'),
    );
    if (current !== take) return;
    end();
    tell();
  }

  /** What was said stays as text. */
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

export type ComposerTake = ReturnType<typeof createComposerTake>;
