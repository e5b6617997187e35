import { requireOptionalNativeModule } from 'expo';
import { useEffect } from 'react';

const native = requireOptionalNativeModule<{
  hidePicture(isHidden: boolean): Promise<void>;
}>('Privacy');

let hiddenViews = 0;

function changeHiddenViews(change: 1 | -1) {
  hiddenViews += change;
  native?.hidePicture(hiddenViews > 0).catch(() => {});
}

/**
 * Hides the app's picture in the list of recent apps. Android takes the picture too early for the app to draw
 * something else.
 */
export function useHiddenScreenshot(condition: boolean) {
  useEffect(() => {
    if (!condition) return;
    changeHiddenViews(1);
    return () => changeHiddenViews(-1);
  }, [condition]);
}
