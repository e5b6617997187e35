import { useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';

/** Resolves to false if the user has chosen nothing. */
export type PickerAction = () => Promise<unknown> | unknown;

type Sheet = { visible: boolean; onClose: () => void; onError: () => void };

/**
 * Hides a sheet while the camera or a picker is open. Afterwards the sheet closes, or appears again if
 * nothing was chosen. An action that ends after the sheet was closed has no effect.
 */
export function useHiddenDuringPicker(sheet: Sheet) {
  const { visible } = sheet;
  const [isPickerOpen, setPickerOpen] = useState(false);
  const openedPicker = useRef<object | null>(null);
  const latestSheet = useRef(sheet);
  useLayoutEffect(() => {
    latestSheet.current = sheet;
  });

  useEffect(() => {
    if (!visible) setPickerOpen(false);
    return () => {
      openedPicker.current = null;
    };
  }, [visible]);

  const openPicker = useCallback(async (action: PickerAction) => {
    if (openedPicker.current) return;
    const thisPicker = {};
    openedPicker.current = thisPicker;
    setPickerOpen(true);
    let picked: unknown;
    try {
      picked = await action();
    } catch {
      if (openedPicker.current === thisPicker) latestSheet.current.onError();
    }
    if (openedPicker.current !== thisPicker) return;
    openedPicker.current = null;
    if (picked !== false) latestSheet.current.onClose();
    setPickerOpen(false);
  }, []);

  return { isPickerOpen, openPicker };
}
