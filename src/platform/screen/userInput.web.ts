const INPUT = ['pointerdown', 'keydown', 'wheel'] as const;
const FIRST = { capture: true, passive: true };

export function onUserInput(listener: () => void): () => void {
  for (const name of INPUT) window.addEventListener(name, listener, FIRST);
  return () => {
    for (const name of INPUT) window.removeEventListener(name, listener, FIRST);
  };
}
