import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { ImpactFeedbackStyle, impactAsync } from '@/platform/screen/haptics';
import { useKeepAwakeWhile } from '@/platform/screen/keepAwake';
import { switchRecording } from '@/platform/sound/audioMode';
import { useFileRecorder } from '@/platform/sound/audioRecorder';
import { voiceCallInProgress } from '@/platform/sound/callInProgress';
import { appState } from '@/platform/system/appState';
import { useHoldUpdates } from '@/ui/forms/useHoldUpdates';
import { announceRecordingStart } from '../capture/announceRecordingStart';
import { askMicPermission } from '../microphonePermission';

const TICK_MS = 200;

type RecordingPhase = 'idle' | 'starting' | 'recording' | 'stopping';

type SampleRecordingOptions = {
  longestSec?: number;
  isInFront?: boolean;
  /**
   * `uri` is null if the device has stored nothing. `isCut`: the recording ended because the user left the
   * app. The phase stays `stopping` until the promise settles.
   */
  onRecorded: (uri: string | null, seconds: number, isCut: boolean) => Promise<void> | undefined;
  onFailure: (reason: 'inCall' | 'micFailed') => void;
};

const quietly = (step: () => Promise<unknown>) => step().catch(() => {});

/** If the view unmounts, the recording is dropped. */
export function useSampleRecording(options: SampleRecordingOptions) {
  const { longestSec = Number.POSITIVE_INFINITY, isInFront = true } = options;
  const recorder = useFileRecorder();
  const [phase, setPhase] = useState<RecordingPhase>('idle');
  const [elapsed, setElapsed] = useState(0);
  const isShown = useRef(true);
  const isBusy = useRef(false);
  const running = useRef<{ startedAt: number; tick: ReturnType<typeof setInterval> } | null>(null);
  // The recording would end if the screen turned off.
  useKeepAwakeWhile(phase === 'recording');
  useHoldUpdates(phase !== 'idle');

  function becomeIdle() {
    isBusy.current = false;
    setPhase('idle');
  }

  async function startRecording() {
    if (isBusy.current) return;
    if (voiceCallInProgress()) return options.onFailure('inCall');
    isBusy.current = true;
    setPhase('starting');
    try {
      if (!(await askMicPermission())) return becomeIdle();
      if (isShown.current) await record();
    } catch {
      void quietly(() => switchRecording(false));
      becomeIdle();
      options.onFailure('micFailed');
    }
  }

  async function record() {
    await switchRecording(true);
    await recorder.prepare();
    if (!isShown.current) return release();
    recorder.record();
    const startedAt = Date.now();
    const tick = setInterval(() => {
      const seconds = (Date.now() - startedAt) / 1000;
      setElapsed(Math.min(seconds, longestSec));
      if (seconds >= longestSec) void latestEnd.current(false);
    }, TICK_MS);
    running.current = { startedAt, tick };
    setElapsed(0);
    setPhase('recording');
    announceRecordingStart();
    void impactAsync(ImpactFeedbackStyle.Light);
  }

  async function release() {
    await quietly(() => recorder.stop());
    await quietly(() => switchRecording(false));
  }

  async function end(isCut: boolean) {
    const recording = running.current;
    if (!recording) return;
    running.current = null;
    clearInterval(recording.tick);
    const seconds = Math.min((Date.now() - recording.startedAt) / 1000, longestSec);
    setPhase('stopping');
    await release();
    if (!isShown.current) return;
    await options.onRecorded(recorder.uri(), seconds, isCut);
    becomeIdle();
  }

  const latestEnd = useRef(end);
  latestEnd.current = end;
  useEffect(() => appState.subscribe((now) => now === 'background' && void latestEnd.current(true)), []);
  // A layout effect, because the recorder is released before normal effects are cleaned up.
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs only when the user leaves the page
  useLayoutEffect(() => {
    isShown.current = isInFront;
    return () => {
      isShown.current = false;
      becomeIdle();
      if (!running.current) return;
      clearInterval(running.current.tick);
      running.current = null;
      void release();
    };
  }, [isInFront]);

  return { phase, elapsed, startRecording, stopRecording: () => void end(false) };
}
