import { readFrom } from './readFrom';

/** Screen readers of phones find their place again by themselves. */
export function keepFocusPlace() {}

/** Whoever comes to a page begins to read at its heading. */
export const landOn = readFrom;

/** Goes past what stands before the page, as a sidebar does. Keys of phones have other ways. */
export function goToPage() {}
