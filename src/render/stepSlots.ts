import { stepPlaceholder, withoutForeignSteps } from './markup/placeholders';

/**
 * Inserts a placeholder for steps at each offset. An offset that is smaller than the one before it is raised
 * to that one.
 */
export function withStepSlots(reply: string, offsets: readonly number[]): string {
  const text = withoutForeignSteps(reply);
  let lastOffset = 0;
  const parts = offsets.map((offset, index) => {
    const slotOffset = Math.min(Math.max(offset, lastOffset), text.length);
    const part = text.slice(lastOffset, slotOffset) + stepPlaceholder(index);
    lastOffset = slotOffset;
    return part;
  });
  return parts.join('') + text.slice(lastOffset);
}
