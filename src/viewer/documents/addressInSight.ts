import { showHidden } from '@/lib/hiddenCharacters';
import { readableAddress, readUriPart } from '@/lib/uriPart';

/** So much stands on the screen as a whole. */
export const LONGEST_IN_SIGHT = 500;

/** An address as people read it, with all that it takes along. Of a mail, that is the letter, in one flow: its lines may be many. */
export function addressInSight(address: string): string {
  const [, letter] = /^mailto:[^?]*(.*)/i.exec(address) ?? [];
  if (letter === undefined) return showHidden(readableAddress(address));
  return showHidden(readUriPart(letter.slice(1))).replace(/\n/g, ' ');
}
