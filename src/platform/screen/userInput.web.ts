const INPUT_EVENTS = ['pointerdown', 'keydown', 'wheel'] as const;
/** Capturing, so that views can't stop the events before. */
const LISTENER_OPTIONS = { capture: true, passive: true };

export function onUserInput(listener: () => void): () => void {
  for (const name of INPUT_EVENTS) window.addEventListener(name, listener, LISTENER_OPTIONS);
  return () => {
    for (const name of INPUT_EVENTS) window.removeEventListener(name, listener, LISTENER_OPTIONS);
  };
}
