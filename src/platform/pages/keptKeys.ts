import { type RefObject, useEffect, useRef, useState } from 'react';

/** In a second. Fingers that press again and again take the keys with each press, but not so often. */
const MOST_TAKES = 20;

/**
 * Keys stay in the app though somebody touches a frame: where there is only something to be turned by hand, or where
 * nothing that is typed may be heard. A page that keeps taking them is put out of sight, where it can't: true for that.
 */
export function useKeptKeys(
  frame: RefObject<HTMLIFrameElement | null>,
  isOn: boolean,
  onFight?: () => void,
): boolean {
  const [fights, setFights] = useState(false);
  const fight = useRef(onFight);
  fight.current = onFight;
  useEffect(() => {
    if (!isOn) return;
    const takes: number[] = [];
    const takeBack = () => {
      if (document.activeElement === frame.current) frame.current?.blur();
    };
    const keep = () => {
      if (document.activeElement !== frame.current) return;
      takes.push(Date.now());
      if (fight.current && takes.length > MOST_TAKES && Date.now() - (takes.shift() ?? 0) < 1000) {
        setFights(true);
        fight.current();
      }
      takeBack();
      // At once is too early for some of them, and later leaves a moment to others.
      setTimeout(takeBack);
    };
    window.addEventListener('blur', keep);
    keep();
    return () => {
      window.removeEventListener('blur', keep);
      setFights(false);
    };
  }, [frame, isOn]);
  return fights;
}
