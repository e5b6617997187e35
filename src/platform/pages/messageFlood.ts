import { MOST_KEPT } from './passingStorage';

/** More than any page has to say in a second. */
const MOST = 500;
const MOST_LETTERS = 2_000_000;
/** All that a page has stored is told at once, and maybe again as it goes. */
const MOST_AT_ONCE = 4 * MOST_KEPT;

/** Says with each message of a page whether there is so much of them that the app would stand still. */
export function createFloodGauge() {
  let since = Number.NEGATIVE_INFINITY;
  let count = 0;
  let letters = 0;
  return (now: number, length = 0): boolean => {
    if (now - since >= 1000) {
      letters = Math.max(0, letters - ((now - since) / 1000) * MOST_LETTERS);
      [since, count] = [now, 0];
    }
    count += 1;
    letters += length;
    return count > MOST || letters > MOST_AT_ONCE;
  };
}
