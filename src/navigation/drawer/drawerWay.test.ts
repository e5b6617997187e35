import { CLOSING, OPENING, springTowards } from './drawerMotion';
import { wayOfDrawer } from './drawerWay';

test.each([
  ['opening', 0, 1 as const, OPENING],
  ['closing half-way', 0.5, 0 as const, CLOSING],
  ['let go', 0.6, 1 as const, springTowards(1, 0, 300)],
  ['flung', 0.2, 1 as const, springTowards(1, 1200, 300)],
  ['flung shut', 0.9, 0 as const, springTowards(0, -1200, 300)],
])('%s, the drawer leaves from where it is, never turns back and arrives', (_, from, target, motion) => {
  const way = wayOfDrawer(from, target, motion);
  expect([way[0], way.at(-1)]).toEqual([from, target]);
  expect([...way].sort((a, b) => (target ? a - b : b - a))).toEqual(way);
});

test('a drawer that is flung arrives sooner than one that is let go', () => {
  const framesOf = (speed: number) => wayOfDrawer(0.2, 1, springTowards(1, speed, 300)).length;
  expect(framesOf(1200)).toBeLessThan(framesOf(0));
});
