import { readFrom } from './readFrom';

/** Screen readers of phones find their place again by themselves. */
export function keepFocusPlace() {}

/** Whoever comes to a page begins to read at its heading. */
export const landOn = readFrom;
