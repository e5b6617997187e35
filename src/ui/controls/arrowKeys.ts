/** Only browsers need it. */
export const arrowKeys = {};
