import type { HostInstance } from 'react-native';
import { readFrom } from './readFrom';

/** Who types goes on typing, and who walks through the sidebar stays in it. */
const STAYS = 'input, textarea, [role="navigation"] *, [aria-modal] *';

let moved = false;

/** Whoever comes to a page begins to read at its heading; the browser would start over at the top. */
export function landOn(heading: HostInstance) {
  // The first page is read from its beginning.
  if (moved && !document.activeElement?.matches(STAYS)) readFrom(heading);
  moved = true;
}
