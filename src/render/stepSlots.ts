import { stepPlaceholder, withoutForeignSteps } from './markup/placeholders';

/**
 * Inserts a placeholder for steps at each offset. An offset that is smaller than the one before it is raised
 * to that one.
 */
export function withStepSlots(reply: string, offsets: readonly number[]): string {
  const text = withoutForeignSteps(reply);
  let before = 0;
  const parts = offsets.map((offset, index) => {
    const place = Math.min(Math.max(offset, before), text.length);
    const part = text.slice(before, place) + stepPlaceholder(index);
    before = place;
    return part;
  });
  return parts.join('') + text.slice(before);
}
