import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { useCopy } from '@/i18n/useCopy';
import { ImpactFeedbackStyle, impactAsync } from '@/platform/screen/haptics';
import { switchRecording } from '@/platform/sound/audioMode';
import { useFileRecorder } from '@/platform/sound/audioRecorder';
import { voiceCallInProgress } from '@/platform/sound/callInProgress';
import { appState } from '@/platform/system/appState';
import { askMicPermission } from '../microphonePermission';
import { CLONE_COPY } from './cloneCopy';

export const SHORTEST_SEC = 5;
export const LONGEST_SEC = 30;
const TICK_MS = 200;

export type CloneTake = { uri: string; seconds: number };
export type RecordingPhase = 'idle' | 'starting' | 'recording' | 'stopping';

const quietly = (step: () => Promise<unknown>) => step().catch(() => {});

/** Records the user for some seconds. Whatever runs ends with the view. */
export function useCloneRecording() {
  const copy = useCopy(CLONE_COPY);
  const recorder = useFileRecorder();
  const [phase, setPhase] = useState<RecordingPhase>('idle');
  const [elapsed, setElapsed] = useState(0);
  const [take, setTake] = useState<CloneTake | null>(null);
  const [error, setError] = useState<string | null>(null);
  const isShown = useRef(true);
  const isBusy = useRef(false);
  /** The recording that runs. */
  const running = useRef<{ startedAt: number; tick: ReturnType<typeof setInterval> } | null>(null);

  async function start() {
    if (isBusy.current) return;
    setError(null);
    if (voiceCallInProgress()) return setError(copy.inCall);
    isBusy.current = true;
    setPhase('starting');
    try {
      const isRecording = (await askMicPermission()) && isShown.current && (await record());
      if (isRecording) return;
      isBusy.current = false;
      setPhase('idle');
    } catch {
      void quietly(() => switchRecording(false));
      isBusy.current = false;
      setPhase('idle');
      setError(copy.micFailed);
    }
  }

  async function record(): Promise<boolean> {
    await switchRecording(true);
    await recorder.prepare();
    if (!isShown.current) {
      await release();
      return false;
    }
    recorder.record();
    const startedAt = Date.now();
    const tick = setInterval(() => {
      const seconds = (Date.now() - startedAt) / 1000;
      setElapsed(Math.min(seconds, LONGEST_SEC));
      if (seconds >= LONGEST_SEC) void stop();
    }, TICK_MS);
    running.current = { startedAt, tick };
    setElapsed(0);
    setPhase('recording');
    void impactAsync(ImpactFeedbackStyle.Light);
    return true;
  }

  async function release() {
    await quietly(() => recorder.stop());
    await quietly(() => switchRecording(false));
  }

  /** Ends the recording and keeps it. */
  async function stop() {
    const recording = running.current;
    if (!recording) return;
    running.current = null;
    clearInterval(recording.tick);
    const seconds = Math.min((Date.now() - recording.startedAt) / 1000, LONGEST_SEC);
    setPhase('stopping');
    await release();
    if (!isShown.current) return;
    isBusy.current = false;
    setPhase('idle');
    setElapsed(0);
    const uri = recorder.uri();
    if (uri && seconds >= SHORTEST_SEC) setTake({ uri, seconds });
    else setError(copy.tooShort);
  }

  const newest = useRef(stop);
  newest.current = stop;
  useEffect(() => appState.subscribe((now) => now === 'background' && void newest.current()), []);
  // Before the recorder itself goes with the view.
  // biome-ignore lint/correctness/useExhaustiveDependencies: only at the end
  useLayoutEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
      if (!running.current) return;
      clearInterval(running.current.tick);
      running.current = null;
      void release();
    };
  }, []);

  return {
    phase,
    elapsed,
    take,
    error,
    start,
    stop,
    again() {
      setTake(null);
      setError(null);
    },
  };
}

export type CloneRecording = ReturnType<typeof useCloneRecording>;
