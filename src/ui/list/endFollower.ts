/**
 * Whether the end of a growing text is kept in sight: until the reader scrolls up, and again once no more than
 * `nearEnd` lies below.
 */
export function createEndFollower(nearEnd: number) {
  let offset = 0;
  let follows = true;
  return {
    follows: () => follows,
    /** `rest` is what lies below the view. */
    noteScroll(newOffset: number, rest: number) {
      // On a slow device the text has grown on when our own scrolling is told, but that never goes up.
      if (rest < nearEnd) follows = true;
      else if (newOffset < offset) follows = false;
      offset = newOffset;
    },
  };
}
