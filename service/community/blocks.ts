import type { State } from '../families';

/** Whichever of the two has done it. */
export const areBlocked = ({ community }: State, a: string, b: string) =>
  community.blocks.some(({ from, to }) => (from === a && to === b) || (from === b && to === a));
