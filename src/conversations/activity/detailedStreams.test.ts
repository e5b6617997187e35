/*
 * Checks how open streams are counted when one conversation has two readers.
 */
import {
  detailedStreamIds,
  detailedStreamsBusy,
  hasOpenReader,
  openDetailedStream,
  subscribeDetailedStreams,
} from './detailedStreams';

test('a conversation counts as read until its last stream is closed', () => {
  const seen: string[][] = [];
  const leave = subscribeDetailedStreams(() => seen.push(detailedStreamIds()));
  const [first, second] = [openDetailedStream('a'), openDetailedStream('a')];
  first();
  // Closing the same stream again leaves the count at 1 and notifies nobody, so the list of
  // notifications gets no entry.
  first();
  expect([hasOpenReader('a'), detailedStreamsBusy()]).toEqual([true, true]);
  second();
  openDetailedStream('')();
  leave();
  expect(seen).toEqual([['a'], ['a'], ['a'], []]);
  expect(detailedStreamsBusy()).toBe(false);
});
