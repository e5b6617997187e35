import { readFrom } from './readFrom';

/** Whoever comes to a page begins to read at its heading. */
export const landOn = readFrom;
