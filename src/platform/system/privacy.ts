import { requireOptionalNativeModule } from 'expo';
import { useEffect } from 'react';

const native = requireOptionalNativeModule<{
  hidePicture(isHidden: boolean): Promise<void>;
}>('Privacy');

let hiding = 0;

function hide(change: 1 | -1) {
  hiding += change;
  native?.hidePicture(hiding > 0).catch(() => {});
}

/**
 * Hides the app's picture in the list of recent apps. Android takes the picture too early for the app to draw
 * something else.
 */
export function useHiddenScreenshot(condition: boolean) {
  useEffect(() => {
    if (!condition) return;
    hide(1);
    return () => hide(-1);
  }, [condition]);
}
