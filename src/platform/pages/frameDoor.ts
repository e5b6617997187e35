import { useEffect, useEffectEvent, useState } from 'react';
import { createFloodGauge } from './messageFlood';

/** In a frame of a frame, or gone already. */
const isOutOfSight = (source: MessageEventSource | null) =>
  !source || ('top' in source && source.top === window && source.parent !== window);

/**
 * Any frame can speak to the app, and reading a single message may take it minutes. So while somebody's page is shown, it
 * is heard only through the page of ours around it (`textFramePage`), which lets short ones pass. True once there are
 * so many that the page has to go. Comes before whatever else listens to the page.
 */
export function useFrameDoor(isOn: boolean, onFlood?: () => void): boolean {
  const [floods, setFloods] = useState(false);
  const tell = useEffectEvent(() => onFlood?.());
  useEffect(() => {
    if (!isOn) return;
    const isTooMuch = createFloodGauge();
    const look = (event: MessageEvent<unknown>) => {
      if (event.source === window) return;
      const isFlood = isTooMuch(performance.now());
      if (isFlood) setFloods(true);
      if (isFlood || isOutOfSight(event.source)) event.stopImmediatePropagation();
    };
    window.addEventListener('message', look);
    return () => window.removeEventListener('message', look);
  }, [isOn]);
  useEffect(() => {
    if (floods) tell();
  }, [floods]);
  return floods;
}
