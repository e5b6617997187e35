import { createBackHandlers } from './backHandlers';

const handlers = createBackHandlers();
let listening = false;

/** Escape works as back button, unless something in the page handles it. */
function listen() {
  if (listening) return;
  listening = true;
  const hear = (event: KeyboardEvent) => {
    if (event.key !== 'Escape' || event.isComposing || event.repeat) return;
    // React Native's text fields stop the event, so it is captured before them. The timeout lets them handle
    // it first.
    setTimeout(() => event.defaultPrevented || handlers.press());
  };
  window.addEventListener('keydown', hear, true);
}

export function onBackButton(handler: () => boolean): () => void {
  listen();
  return handlers.add(handler);
}
