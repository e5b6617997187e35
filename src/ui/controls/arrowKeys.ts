/** Only browsers need handlers for arrow keys. */
export const arrowKeys = {};
