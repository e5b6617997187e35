import { createBackHandlers } from './backHandlers';

const handlers = createBackHandlers();
let isListening = false;

/** In browsers, the Escape key is the back button. */
function listen() {
  if (isListening) return;
  isListening = true;
  const handleKeyDown = (event: KeyboardEvent) => {
    if (event.key !== 'Escape' || event.isComposing || event.repeat) return;
    // React Native's text fields stop the event, so it is captured here first. The timeout lets the page
    // handle Escape before the back handlers run.
    setTimeout(() => event.defaultPrevented || handlers.press());
  };
  window.addEventListener('keydown', handleKeyDown, true);
}

export function onBackButton(handler: () => boolean): () => void {
  listen();
  return handlers.add(handler);
}
