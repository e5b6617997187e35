/** More than any page has to say in a second. */
const MOST = 500;

/** Says with each message of a page whether there are so many that the app would stand still. */
export function createFloodGauge() {
  let since = Number.NEGATIVE_INFINITY;
  let count = 0;
  return (now: number): boolean => {
    if (now - since >= 1000) [since, count] = [now, 0];
    count += 1;
    return count > MOST;
  };
}
