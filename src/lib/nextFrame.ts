const FRAME_MS = 16;

/** Runs a step before the next repaint. Returns the function that cancels it. */
export function nextFrame(step: () => void): () => void {
  if (typeof requestAnimationFrame === 'undefined') {
    const timer = setTimeout(step, FRAME_MS);
    return () => clearTimeout(timer);
  }
  const frame = requestAnimationFrame(step);
  return () => cancelAnimationFrame(frame);
}
