export const CODE_HEIGHT = 280;
/** Whoever is this near to the end wants to see what comes. */
export const NEAR_END = 40;
