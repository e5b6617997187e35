import type { RefObject } from 'react';

/**
 * Calls `hear` with what the page in a frame says, until the function that comes back is called. Anybody in a frame can
 * speak to the app, and a browser reads what they say only when it is asked for: a single message may take it a minute.
 */
export function hearPage(
  frame: Readonly<RefObject<HTMLIFrameElement | null>>,
  hear: (data: unknown, origin: string) => void,
): () => void {
  const receive = (event: MessageEvent<unknown>) => {
    if (event.source && event.source === frame.current?.contentWindow) hear(event.data, event.origin);
  };
  window.addEventListener('message', receive);
  return () => window.removeEventListener('message', receive);
}
