/** For whatever can be pressed: phones press it by themselves. */
export const keysOfControl: object = {};
