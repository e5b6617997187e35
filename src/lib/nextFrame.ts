/**
 * Runs `step` once at the next frame, or by a timer without `requestAnimationFrame`; the returned
 * function cancels it.
 */
const FRAME_MS = 16;

export function nextFrame(step: () => void): () => void {
  if (typeof requestAnimationFrame === 'undefined') {
    const timer = setTimeout(step, FRAME_MS);
    return () => clearTimeout(timer);
  }
  const frame = requestAnimationFrame(step);
  return () => cancelAnimationFrame(frame);
}
