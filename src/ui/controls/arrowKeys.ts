/** For a view around controls: only browsers have arrow keys to move between them. */
export const arrowKeys = {};
