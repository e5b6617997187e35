import {
  canApplyConversationTitle,
  clearConversationTitleFence,
  markConversationTitleManual,
  noteConversationTitle,
  threadsTitleMark,
  withSeenTitles,
  withThreadTitle,
} from './conversationTitles';

const page = (title: string) => ({
  threads: [
    { id: 42, kind: 'chat', title },
    { id: 42, kind: 'room', title: 'Ana' },
  ],
});

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('a title noted while the list was being read replaces the one in its answer', () => {
  const mark = threadsTitleMark();
  noteConversationTitle(' 42 ', 'Trip to Rome');

  expect(withSeenTitles(page('New chat'), mark)).toEqual(page('Trip to Rome'));
  const sentLater = page('Renamed elsewhere');
  expect(withSeenTitles(sentLater, threadsTitleMark())).toBe(sentLater);

  jest.advanceTimersByTime(120_001);
  expect(withSeenTitles(page('New chat'), mark)).toEqual(page('New chat'));
});

test('an unchanged page keeps its identity', () => {
  const same = page('Rome');
  expect(withThreadTitle(same, '42', 'Rome')).toBe(same);
  expect(withThreadTitle(same, '42', 'Paris')?.threads[1]).toBe(same.threads[1]);
});

test('automatic titles stay out of a chat that the user named', () => {
  markConversationTitleManual('7 ');
  expect(canApplyConversationTitle('7')).toBe(false);
  expect(canApplyConversationTitle('7', true)).toBe(true);

  clearConversationTitleFence('7');
  expect(canApplyConversationTitle('7')).toBe(true);
  expect(canApplyConversationTitle(' ', true)).toBe(false);
});
