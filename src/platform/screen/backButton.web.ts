import { createBackHandlers } from './backHandlers';

const handlers = createBackHandlers();
let listening = false;

/** Escape stands in for the back button. An open modal keeps the key to itself, as it keeps the button. */
function listen() {
  if (listening) return;
  listening = true;
  window.addEventListener('keyup', (event) => {
    if (event.key === 'Escape' && !event.isComposing) handlers.press();
  });
}

export function onBackButton(handler: () => boolean): () => void {
  listen();
  return handlers.add(handler);
}
