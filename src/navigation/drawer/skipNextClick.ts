/** A phone tells controls by itself that a press has become a swipe. */
export function skipNextClick() {}
