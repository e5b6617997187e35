import { useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { useCopy } from '@/i18n/useCopy';
import { useIsMounted } from '@/lib/useIsMounted';
import { useKeepAwakeWhile } from '@/platform/screen/keepAwake';
import { useBackCloses } from '@/platform/screen/layers';
import type { FileRecorder } from '@/platform/sound/audioRecorder';
import { appState } from '@/platform/system/appState';
import { useToast } from '@/ui/notices/useToast';
import { VOICE_COPY } from '@/voice/call/voiceCopy';
import { createSpokenTake, type TakeHost } from '@/voice/capture/spokenTake';
import { LIBRARY_COMPOSER_COPY } from './libraryComposerCopy';

type TakeOptions = Pick<TakeHost, 'onWords' | 'onAudio' | 'onUntranscribed' | 'noteRecording'> & {
  /** False when the composer is no longer visible, which ends a recording. */
  active: boolean;
};

/** Records speech for a composer. */
export function useComposerTake({ active, ...options }: TakeOptions) {
  const toast = useToast();
  const { micBusy } = useCopy(VOICE_COPY);
  const copy = { ...useCopy(LIBRARY_COMPOSER_COPY), micBusy };
  const recorder = useRef<FileRecorder | null>(null);
  const isMounted = useIsMounted();
  const latest = useRef({ options, copy });
  useLayoutEffect(() => {
    latest.current = { options, copy };
  });
  const [take] = useState(createSpokenTake);
  const phase = take.phase.use();
  const host = (): TakeHost => ({
    ...latest.current.options,
    recorder: () => recorder.current,
    onProblem(problem) {
      if (!isMounted()) return;
      const text = latest.current.copy[problem];
      // A call uses the microphone, which isn't an error.
      if (problem === 'micBusy') toast.info(text);
      else toast.error(text);
    },
  });

  useEffect(() => {
    if (!active) take.leave();
  }, [active, take]);
  useEffect(() => {
    const stop = appState.subscribe((next) => next === 'background' && take.leaveApp());
    return () => {
      stop();
      take.leave();
    };
  }, [take]);

  const isOpen = phase === 'starting' || phase === 'recording';
  // Android stops recordings when the screen turns off.
  useKeepAwakeWhile(isOpen);
  // The back button must not leave the page while the user speaks.
  useBackCloses(isOpen, () => {});

  const onRecorder = useCallback((next: FileRecorder | null) => {
    recorder.current = next;
  }, []);
  return { take, phase, start: () => take.start(host), onRecorder };
}
