/**
 * Decides whether a view keeps scrolling to the end of a growing text. It stops when the reader scrolls up,
 * and goes on when the end is at most `nearEnd` below the view.
 */
export function createEndFollower(nearEnd: number) {
  let offset = 0;
  let follows = true;
  return {
    follows: () => follows,
    /** `rest` is the height of the text below the view. */
    noteScroll(newOffset: number, rest: number) {
      // On slow devices the text may have grown further before our own scrolling is reported. That never
      // scrolls up, so it can't be mistaken for the reader's.
      if (rest < nearEnd) follows = true;
      else if (newOffset < offset) follows = false;
      offset = newOffset;
    },
  };
}
