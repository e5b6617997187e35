import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { ImpactFeedbackStyle, impactAsync } from '@/platform/screen/haptics';
import { useKeepAwakeWhile } from '@/platform/screen/keepAwake';
import { switchRecording } from '@/platform/sound/audioMode';
import { useFileRecorder } from '@/platform/sound/audioRecorder';
import { voiceCallInProgress } from '@/platform/sound/callInProgress';
import { appState } from '@/platform/system/appState';
import { useHoldAppUpdates } from '@/ui/forms/useHoldAppUpdates';
import { announceRecordingStart } from '../capture/announceRecordingStart';
import { askMicPermission } from '../microphonePermission';

const TICK_MS = 200;

type RecordingPhase = 'idle' | 'starting' | 'recording' | 'stopping';

type SampleRecordingOptions = {
  maxSeconds?: number;
  isInFront?: boolean;
  /**
   * `uri` is null if the device has stored nothing. `wasInterrupted`: the recording ended because the user left
   * the app. The phase stays `stopping` until the promise settles.
   */
  onRecorded: (uri: string | null, seconds: number, wasInterrupted: boolean) => Promise<void> | undefined;
  onFailure: (reason: 'inCall' | 'micFailed') => void;
};

const ignoringErrors = (step: () => Promise<unknown>) => step().catch(() => {});

/** If the view unmounts, the recording is dropped. */
export function useSampleRecording(options: SampleRecordingOptions) {
  const { maxSeconds = Number.POSITIVE_INFINITY, isInFront = true } = options;
  const recorder = useFileRecorder();
  const [phase, setPhase] = useState<RecordingPhase>('idle');
  const [elapsed, setElapsed] = useState(0);
  const isPageOpen = useRef(true);
  const isStarted = useRef(false);
  const running = useRef<{ startedAt: number; timer: ReturnType<typeof setInterval> } | null>(null);
  // The recording would end if the screen turned off.
  useKeepAwakeWhile(phase === 'recording');
  useHoldAppUpdates(phase !== 'idle');

  function becomeIdle() {
    isStarted.current = false;
    setPhase('idle');
  }

  async function startRecording() {
    if (isStarted.current) return;
    if (voiceCallInProgress()) return options.onFailure('inCall');
    isStarted.current = true;
    setPhase('starting');
    try {
      if (!(await askMicPermission())) return becomeIdle();
      if (isPageOpen.current) await record();
    } catch {
      void ignoringErrors(() => switchRecording(false));
      becomeIdle();
      options.onFailure('micFailed');
    }
  }

  async function record() {
    await switchRecording(true);
    await recorder.prepare();
    if (!isPageOpen.current) return releaseMicrophone();
    recorder.record();
    const startedAt = Date.now();
    const timer = setInterval(() => {
      const seconds = (Date.now() - startedAt) / 1000;
      setElapsed(Math.min(seconds, maxSeconds));
      if (seconds >= maxSeconds) void latestFinish.current({ wasInterrupted: false });
    }, TICK_MS);
    running.current = { startedAt, timer };
    setElapsed(0);
    setPhase('recording');
    announceRecordingStart();
    void impactAsync(ImpactFeedbackStyle.Light);
  }

  async function releaseMicrophone() {
    await ignoringErrors(() => recorder.stop());
    await ignoringErrors(() => switchRecording(false));
  }

  async function finish({ wasInterrupted }: { wasInterrupted: boolean }) {
    const recording = running.current;
    if (!recording) return;
    running.current = null;
    clearInterval(recording.timer);
    const seconds = Math.min((Date.now() - recording.startedAt) / 1000, maxSeconds);
    setPhase('stopping');
    await releaseMicrophone();
    if (!isPageOpen.current) return;
    await options.onRecorded(recorder.uri(), seconds, wasInterrupted);
    becomeIdle();
  }

  const latestFinish = useRef(finish);
  latestFinish.current = finish;
  useEffect(
    () =>
      appState.subscribe(
        (now) => now === 'background' && void latestFinish.current({ wasInterrupted: true }),
      ),
    [],
  );
  // A layout effect, because the recorder is released before normal effects are cleaned up.
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs only when the user leaves the page
  useLayoutEffect(() => {
    isPageOpen.current = isInFront;
    return () => {
      isPageOpen.current = false;
      becomeIdle();
      if (!running.current) return;
      clearInterval(running.current.timer);
      running.current = null;
      void releaseMicrophone();
    };
  }, [isInFront]);

  return { phase, elapsed, startRecording, stopRecording: () => void finish({ wasInterrupted: false }) };
}
