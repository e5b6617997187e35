import { useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';

/** False: the user chose nothing. */
export type AwayAction = () => Promise<unknown> | unknown;

type Sheet = { visible: boolean; onClose: () => void; onError: () => void };

/**
 * A sheet that steps aside for the camera or a picker: it closes with what was chosen, and comes back without. An
 * action that outlasts its sheet changes nothing more there.
 */
export function useAwayAction(sheet: Sheet) {
  const { visible } = sheet;
  const [away, setAway] = useState(false);
  const running = useRef<object | null>(null);
  const newest = useRef(sheet);
  useLayoutEffect(() => {
    newest.current = sheet;
  });

  useEffect(() => {
    if (!visible) setAway(false);
    return () => {
      running.current = null;
    };
  }, [visible]);

  const goAway = useCallback(async (action: AwayAction) => {
    if (running.current) return;
    const mine = {};
    running.current = mine;
    setAway(true);
    let picked: unknown;
    try {
      picked = await action();
    } catch {
      if (running.current === mine) newest.current.onError();
    }
    if (running.current !== mine) return;
    running.current = null;
    if (picked !== false) newest.current.onClose();
    setAway(false);
  }, []);

  return { away, goAway };
}
