import { useLayoutEffect } from 'react';

/**
 * For what stands in place of all pages. The router, left without them, would go home: it can't change the address
 * any more, and the browser opens that anew once the pages may come back.
 */
export function useKeptAddress() {
  useLayoutEffect(() => {
    const address = location.href;
    const replace = history.replaceState;
    history.replaceState = (state, unused) => replace.call(history, state, unused, address);
    return () => location.reload();
  }, []);
}
