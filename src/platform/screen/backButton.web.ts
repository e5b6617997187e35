import { createBackHandlers } from './backHandlers';

const handlers = createBackHandlers();
let listening = false;

/** Escape stands in for the back button, unless something in the page had use for it. */
function listen() {
  if (listening) return;
  listening = true;
  const hear = (event: KeyboardEvent) => {
    if (event.key !== 'Escape' || event.isComposing || event.repeat) return;
    // Text fields let no key out: it is heard before them, and answered after them.
    setTimeout(() => event.defaultPrevented || handlers.press());
  };
  window.addEventListener('keydown', hear, true);
}

export function onBackButton(handler: () => boolean): () => void {
  listen();
  return handlers.add(handler);
}
