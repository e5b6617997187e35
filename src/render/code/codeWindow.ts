export const CODE_HEIGHT = 280;
/** Within this distance of the end, in points, the window keeps scrolling with new code. */
export const NEAR_END = 40;
