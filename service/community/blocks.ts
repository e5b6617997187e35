import type { State } from '../families';

/** Whether either of the two has blocked the other. */
export const areBlocked = ({ community }: State, a: string, b: string) =>
  community.blocks.some(({ from, to }) => (from === a && to === b) || (from === b && to === a));
