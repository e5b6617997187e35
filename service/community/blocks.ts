/*
 * Tells whether either of two accounts has blocked the other, so the order of the two ids doesn't
 * matter.
 */
import type { State } from '../features';

export const areBlocked = ({ community }: State, a: string, b: string) =>
  community.blocks.some(({ from, to }) => (from === a && to === b) || (from === b && to === a));
