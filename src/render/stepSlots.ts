import { blankForeignSteps, stepPlaceholder } from './markup/placeholders';

/** The text with one slot for each offset. Slots never go backwards. */
export function withStepSlots(reply: string, offsets: readonly number[]): string {
  const text = blankForeignSteps(reply);
  let before = 0;
  const parts = offsets.map((offset, index) => {
    const place = Math.min(Math.max(offset, before), text.length);
    const part = text.slice(before, place) + stepPlaceholder(index);
    before = place;
    return part;
  });
  return parts.join('') + text.slice(before);
}
