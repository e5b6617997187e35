const INPUT = ['pointerdown', 'keydown', 'wheel'] as const;
const FIRST = { capture: true, passive: true };

/** Whatever the user does anywhere on the page, also in its layers. */
export function onUserInput(listener: () => void): () => void {
  for (const name of INPUT) window.addEventListener(name, listener, FIRST);
  return () => {
    for (const name of INPUT) window.removeEventListener(name, listener, FIRST);
  };
}
