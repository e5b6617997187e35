// In points: average widths of Chinese and Latin characters, and the padding of a card and of a button.
const WIDE_WIDTH = 16.5;
const NARROW_WIDTH = 9;
const CARD_SPACE = 50;
const BUTTON_SPACE = 32;

const WIDE_CHARACTER = /[\u2e80-\u9fff\uac00-\ud7af\uf900-\ufaff\uff00-\uffef]/;

/** Estimated, because buttons that are measured first would visibly jump. */
export function labelWidth(label: string, fontFactor: number): number {
  let width = 0;
  for (const character of label) width += WIDE_CHARACTER.test(character) ? WIDE_WIDTH : NARROW_WIDTH;
  return width * fontFactor;
}

export function labelsFitPair(labels: readonly string[], cardWidth: number, fontFactor: number): boolean {
  const labelSpace = (cardWidth - CARD_SPACE) / 2 - BUTTON_SPACE;
  return labels.every((label) => labelWidth(label, fontFactor) <= labelSpace);
}
