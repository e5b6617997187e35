import { type RefObject, useRef, useState } from 'react';
import type { WebView } from 'react-native-webview';
import { useStepsBack } from '../screen/layers';
import { MOST_STEPS_BACK } from './lockedWebPage';

/**
 * On phones, the view itself knows the way back within its page, and what stood in the fields there. Only steps that
 * somebody has taken count: a page that leads on by itself, or does so again, holds nobody.
 */
export function useStepsInView(view: RefObject<WebView | null>, isInFront: boolean) {
  const isTouched = useRef(false);
  const [steps, setSteps] = useState(0);
  const [canGoBack, setCanGoBack] = useState(false);
  const take = (by: 1 | -1) => {
    isTouched.current = false;
    setSteps((now) => Math.min(MOST_STEPS_BACK, Math.max(0, now + by)));
  };
  useStepsBack(isInFront && canGoBack ? steps : 0, () => {
    take(-1);
    view.current?.goBack();
  });
  return {
    noteTouch() {
      isTouched.current = true;
    },
    noteStart(event: { canGoBack: boolean }) {
      setCanGoBack(event.canGoBack);
      if (isTouched.current) take(1);
    },
  };
}
