import { useEffect, useEffectEvent, useState } from 'react';
import { createFloodGauge } from './messageFlood';

/** Any frame can speak to the app. Calls `onFlood` when they do so without end, which nobody else hears. */
export function watchForFlood(onFlood: () => void): () => void {
  const isTooMuch = createFloodGauge();
  const look = (event: MessageEvent<unknown>) => {
    if (event.source === window || !isTooMuch(performance.now())) return;
    event.stopImmediatePropagation();
    onFlood();
  };
  window.addEventListener('message', look);
  return () => window.removeEventListener('message', look);
}

/**
 * While somebody's page is shown: true once it says so much that it has to go. Comes before whatever else listens to the
 * page.
 */
export function useFrameDoor(isOn: boolean, onFlood?: () => void): boolean {
  const [floods, setFloods] = useState(false);
  const tell = useEffectEvent(() => onFlood?.());
  useEffect(() => (isOn ? watchForFlood(() => setFloods(true)) : undefined), [isOn]);
  useEffect(() => {
    if (floods) tell();
  }, [floods]);
  return floods;
}
