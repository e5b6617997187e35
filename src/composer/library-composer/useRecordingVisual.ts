import { useEffect, useLayoutEffect, useRef } from 'react';
import type { SpokenTake } from '@/voice/capture/spokenTake';
import type { TakePhase, VoiceRelease } from '@/voice/capture/takeRules';
import { emptyLibraryRecordingVisual, type LibraryRecordingVisual } from './recordingVisual';

type VisualSource = {
  take: SpokenTake;
  phase: TakePhase;
  zone: VoiceRelease | null;
  isHeld: boolean;
  onRecordingVisualChange?: (visual: LibraryRecordingVisual) => void;
};

export function useRecordingVisual({ take, phase, zone, isHeld, onRecordingVisualChange }: VisualSource) {
  const active = isHeld && (phase === 'starting' || phase === 'recording');
  const newest = useRef(onRecordingVisualChange);
  useLayoutEffect(() => {
    newest.current = onRecordingVisualChange;
  });
  useEffect(() => {
    const report = () => newest.current?.({ active, levels: take.levels.get(), zone });
    report();
    return take.levels.subscribe(report);
  }, [take, active, zone]);
  useEffect(() => () => newest.current?.(emptyLibraryRecordingVisual()), []);
}
