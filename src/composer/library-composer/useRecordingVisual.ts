/*
 * Passes the state of a hold-to-talk recording to a listener outside the composer: at once, then
 * again whenever the levels, the zone or the active state change.
 */
import { useEffect, useLayoutEffect, useRef } from 'react';
import type { SpokenTake } from '@/voice/capture/spokenTake';
import type { ReleaseZone, TakePhase } from '@/voice/capture/takeRules';
import { emptyLibraryRecordingVisual, type LibraryRecordingVisual } from './recordingVisual';

type VisualSource = {
  take: SpokenTake;
  phase: TakePhase;
  zone: ReleaseZone | null;
  isHoldToTalk: boolean;
  onRecordingVisualChange?: (visual: LibraryRecordingVisual) => void;
};

/** Reports what `LibraryRecordingOverlay` shows, because the screen draws that overlay outside of the composer. */
export function useRecordingVisual({
  take,
  phase,
  zone,
  isHoldToTalk,
  onRecordingVisualChange,
}: VisualSource) {
  const active = isHoldToTalk && (phase === 'starting' || phase === 'recording');
  // The ref lets the effects below call the newest listener without subscribing again when only
  // the callback changes.
  const latestListener = useRef(onRecordingVisualChange);
  useLayoutEffect(() => {
    latestListener.current = onRecordingVisualChange;
  });
  useEffect(() => {
    const report = () => latestListener.current?.({ active, levels: take.levels.get(), zone });
    report();
    return take.levels.subscribe(report);
  }, [take, active, zone]);
  // Without this last report on unmount, the listener would keep the final levels and zone.
  useEffect(() => () => latestListener.current?.(emptyLibraryRecordingVisual()), []);
}
