export const CODE_HEIGHT = 280;
/** Distance from the end, in points, within which the window keeps scrolling as the code grows. */
export const FOLLOW_DISTANCE = 40;
