import { requireOptionalNativeModule } from 'expo';
import { useEffect } from 'react';

/** Our own, in `modules/`. */
const native = requireOptionalNativeModule<{
  hidePicture(isHidden: boolean): Promise<void>;
}>('Privacy');

let hiding = 0;

function hide(change: 1 | -1) {
  hiding += change;
  native?.hidePicture(hiding > 0).catch(() => {});
}

/** No picture of the app in the phone's list of open ones. Nothing that is drawn on the way out gets there in time. */
export function useHiddenPicture(condition: boolean) {
  useEffect(() => {
    if (!condition) return;
    hide(1);
    return () => hide(-1);
  }, [condition]);
}
