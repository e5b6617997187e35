const INPUT = ['pointerdown', 'keydown', 'wheel'] as const;
const FIRST = { capture: true, passive: true };

/** Calls the listener for any input on the page, including modals. */
export function onUserInput(listener: () => void): () => void {
  for (const name of INPUT) window.addEventListener(name, listener, FIRST);
  return () => {
    for (const name of INPUT) window.removeEventListener(name, listener, FIRST);
  };
}
