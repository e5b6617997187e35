const FRAME_MS = 16;

/** Runs a step when the screen draws next. Gives back the function that calls it off. */
export function nextFrame(step: () => void): () => void {
  if (typeof requestAnimationFrame === 'undefined') {
    const timer = setTimeout(step, FRAME_MS);
    return () => clearTimeout(timer);
  }
  const frame = requestAnimationFrame(step);
  return () => cancelAnimationFrame(frame);
}
