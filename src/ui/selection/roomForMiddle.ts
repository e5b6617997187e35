import { labelWidth } from '@/ui/sheets/buttonFit';

/** Inner space of the bar, and of the button at its end. */
const BAR_SPACE = 40;
const BUTTON_SPACE = 30;

/** The least that a label takes without a broken word. */
function widthInTwoLines(label: string): number {
  const words = label.split(' ');
  const linesAt = (place: number) => [words.slice(0, place), words.slice(place)];
  const widths = words.map((_, place) =>
    Math.max(...linesAt(place).map((line) => labelWidth(line.join(' '), 1))),
  );
  return Math.min(...widths);
}

const CLOSE_BUTTON = 40;

/** How wide a bar has to be for its text to stand between the buttons, both in two lines. */
export const roomForWords = (text: string, labels: readonly string[]): number =>
  BAR_SPACE + CLOSE_BUTTON + widthInTwoLines(text) + BUTTON_SPACE + Math.max(...labels.map(widthInTwoLines));

/** How wide a bar has to be for its text to stand in the very middle, beside a button with any of the labels. */
export const roomForMiddle = (text: string, labels: readonly string[]): number =>
  BAR_SPACE + labelWidth(text, 1) + 2 * (BUTTON_SPACE + Math.max(...labels.map(widthInTwoLines)));
