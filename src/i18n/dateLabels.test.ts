/*
 * Checks the labels at a frozen clock: first the limits between elapsed times, then message times
 * in five languages, where calendar days count.
 */
import { agoLabel, formatChatTime, lastUsedLabel } from './dateLabels';
import { t } from './translation';

describe('how long ago', () => {
  beforeEach(() => jest.useFakeTimers({ now: new Date('2026-03-20T12:00:00Z') }));
  afterEach(() => jest.useRealTimers());

  // 12:05 lies in the future and still gives "just now". The two times on March 18 are 47 h 59 min
  // and exactly 48 h ago, which is where "yesterday" ends.
  test.each([
    ['2026-03-20 11:59:01', 'just now'],
    ['2026-03-20 12:05:00', 'just now'],
    ['2026-03-20 10:59:00', '1h ago'],
    ['2026-03-18 12:01:00', 'yesterday'],
    ['2026-03-18 12:00:00', 'Mar 18'],
    ['2025-12-05 12:00:00', 'Dec 5, 2025'],
    ['soon', ''],
  ])('%s: %j', (time, label) => {
    expect(agoLabel(time, t)).toBe(label);
    expect(lastUsedLabel(time, t)).toBe(label && `Last used ${label}`);
  });
});

describe('times of messages', () => {
  // Just after midnight, so that 23:59 is two minutes ago and yet yesterday.
  const now = new Date(2024, 2, 20, 0, 1);
  beforeEach(() => jest.useFakeTimers({ now }));
  afterEach(() => jest.useRealTimers());

  // March 14 is six days back and shows its weekday; March 13 is seven days back and shows the
  // date.
  test.each([
    [new Date(2024, 2, 20, 0, 5), '00:05', '00:05', '00:05', '00:05', '00:05'],
    [
      new Date(2024, 2, 19, 23, 59),
      '昨天 23:59',
      '昨天 23:59',
      'Yesterday 23:59',
      'Ayer 23:59',
      '昨日 23:59',
    ],
    [new Date(2024, 2, 14, 9, 5), '周四 09:05', '週四 09:05', 'Thu 09:05', 'Jueves 09:05', '木曜日 09:05'],
    [
      new Date(2024, 2, 13, 9, 5),
      '3月13日 09:05',
      '3月13日 09:05',
      'Mar 13, 09:05',
      '13 mar, 09:05',
      '3月13日 09:05',
    ],
    [
      new Date(2023, 11, 5, 9, 5),
      '2023年12月5日 09:05',
      '2023年12月5日 09:05',
      'Dec 5 2023, 09:05',
      '5 dic 2023, 09:05',
      '2023年12月5日 09:05',
    ],
  ])('%s', (at, ...labels) => {
    expect(
      (['zh-CN', 'zh-TW', 'en', 'es', 'ja'] as const).map((language) => formatChatTime(at, language)),
    ).toEqual(labels);
  });

  test('empty for an unreadable time', () => {
    expect(formatChatTime('soon', 'en')).toBe('');
  });
});
