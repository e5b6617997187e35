/*
 * Checks the counts of open readers and claims by conversation. They are shared by the whole
 * module, so each test releases what it opened.
 */
import {
  claimConversationStream,
  detailedStreamIds,
  detailedStreamsBusy,
  hasDetailedStream,
  hasOpenReader,
  openDetailedStream,
  subscribeDetailedStreams,
} from './detailedStreams';

test('a conversation is read until its last stream is released', () => {
  const seen: string[][] = [];
  const leave = subscribeDetailedStreams(() => seen.push(detailedStreamIds()));
  const [first, second] = [openDetailedStream('a'), openDetailedStream('a')];
  first();
  first();
  expect(hasOpenReader('a')).toBe(true);
  second();
  openDetailedStream('')();
  leave();
  // Two openings and two effective releases emit. The repeated release and the empty id change
  // nothing, so they add no entry.
  expect(seen).toEqual([['a'], ['a'], ['a'], []]);
});

test('a claim keeps others away, but reads nothing', () => {
  const release = claimConversationStream('a');
  expect([hasDetailedStream('a'), detailedStreamsBusy(), hasOpenReader('a')]).toEqual([true, true, false]);
  release();
  expect(detailedStreamsBusy()).toBe(false);
});
