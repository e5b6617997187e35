/** More than any page has to say in a second. */
const MOST = 500;
const MOST_LETTERS = 2_000_000;

/** Says with each message of a page whether there is so much of them that the app would stand still. */
export function createFloodGauge() {
  let since = Number.NEGATIVE_INFINITY;
  let count = 0;
  let letters = 0;
  return (now: number, length = 0): boolean => {
    if (now - since >= 1000) [since, count, letters] = [now, 0, 0];
    count += 1;
    letters += length;
    return count > MOST || letters > MOST_LETTERS;
  };
}
