import { requireOptionalNativeModule } from 'expo';
import { useEffect } from 'react';

const native = requireOptionalNativeModule<{
  hidePicture(isHidden: boolean): Promise<void>;
}>('Privacy');

/** How many mounted views show something private. */
let privateViews = 0;

function changePrivateViews(change: 1 | -1) {
  privateViews += change;
  native?.hidePicture(privateViews > 0).catch(() => {});
}

/**
 * Hides the app's picture in the list of recent apps. Android takes the picture too early for the app to draw
 * something else.
 */
export function useHiddenScreenshot(condition: boolean) {
  useEffect(() => {
    if (!condition) return;
    changePrivateViews(1);
    return () => changePrivateViews(-1);
  }, [condition]);
}
