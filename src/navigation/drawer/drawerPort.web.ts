import type { DrawerPort } from './drawerMachine';
import type { Motion } from './drawerMotion';
import { FRAME_MS, wayOfDrawer } from './drawerWay';

type Look = { transform: string } | { opacity: number };
type Follower = { element: HTMLElement; lookAt: (position: number) => Look };
/** Browsers move it by themselves: the app's own scripts are busy drawing the list when it appears. */
type Journey = { way: readonly number[]; moves: readonly Animation[]; end: ReturnType<typeof setTimeout> };

const followers = new Set<Follower>();
let position = 0;
let journey: Journey | null = null;
let nextStart = 0;

const show = ({ element, lookAt }: Follower) => Object.assign(element.style, lookAt(position));

function place(at: number) {
  position = at;
  clearTimeout(journey?.end);
  for (const move of journey?.moves ?? []) move.cancel();
  journey = null;
  followers.forEach(show);
}

function travel(target: 0 | 1, motion: Motion, onEnd: () => void) {
  if (motion.kind === 'timing' && matchMedia('(prefers-reduced-motion: reduce)').matches) {
    place(target);
    onEnd();
    return;
  }
  // It may turn around half-way.
  place(whereItStands());
  const way = wayOfDrawer(position, target, motion);
  const duration = (way.length - 1) * FRAME_MS;
  const moves = [...followers].map(({ element, lookAt }) =>
    element.animate(way.map(lookAt), { duration, fill: 'forwards' }),
  );
  journey = { way, moves, end: setTimeout(onEnd, duration) };
}

function whereItStands(): number {
  if (!journey) return position;
  const { way, moves } = journey;
  const frame = Math.round(Number(moves[0]?.currentTime ?? 0) / FRAME_MS);
  return way[frame] ?? way.at(-1) ?? position;
}

export const drawerPort: DrawerPort = {
  start(...travelling) {
    cancelAnimationFrame(nextStart);
    // A panel that opens is only now being drawn.
    nextStart = requestAnimationFrame(() => travel(...travelling));
  },
  stop() {
    cancelAnimationFrame(nextStart);
    place(whereItStands());
    return position;
  },
  set: place,
};

/** The element looks as the drawer stands. Gives how to stop. */
export function followDrawer(element: HTMLElement, lookAt: Follower['lookAt']): () => void {
  const follower = { element, lookAt };
  followers.add(follower);
  show(follower);
  return () => {
    followers.delete(follower);
  };
}
