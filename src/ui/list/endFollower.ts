/**
 * Decides whether a view keeps scrolling to the end of a growing text. Stops when the reader scrolls up, and
 * resumes within `nearEnd` points of the end.
 */
export function createEndFollower(nearEnd: number) {
  let offset = 0;
  let follows = true;
  return {
    follows: () => follows,
    noteScroll(newOffset: number, heightBelowView: number) {
      // Only the reader scrolls up: growing text increases the height below, but never lowers the offset.
      if (heightBelowView < nearEnd) follows = true;
      else if (newOffset < offset) follows = false;
      offset = newOffset;
    },
  };
}
