import { useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';

export type PickerAction = () => Promise<unknown> | unknown;

type Sheet = { visible: boolean; onClose: () => void; onError: () => void };

/**
 * Hides a sheet while the camera or a picker is open. Afterwards the sheet closes, or appears again if
 * nothing was chosen. An action that ends after the sheet was closed has no effect.
 */
export function useHiddenDuringPicker(sheet: Sheet) {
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

  const goAway = useCallback(async (action: PickerAction) => {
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
