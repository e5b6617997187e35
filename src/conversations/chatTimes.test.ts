import { computeTimeFlags, formatChatTime, stickyTimeFlags } from './chatTimes';

const clock = (time: string) => (time === '?' ? null : `2024-03-05 ${time}`);
const flags = (times: string) =>
  computeTimeFlags(times.split(' ').map(clock))
    .map((shows) => (shows ? 'T' : '-'))
    .join('');

test.each([
  ['10:00 10:05', 'TT'],
  ['10:00 10:03 10:06 10:10 10:11', 'T-T-T'],
  ['? 10:00 ? 10:04', '-T--'],
])('times shown of %s', (times, expected) => {
  expect(flags(times)).toBe(expected);
});

test('a row keeps its time when rows come in before it, and gains one when it needs it', () => {
  const shown = new Set<string>();
  const row = (id: string, time: string) => ({ id, at: clock(time) });
  expect(stickyTimeFlags([row('a', '10:00'), row('b', '10:03')], shown)).toEqual([true, false]);
  expect(stickyTimeFlags([row('x', '09:58'), row('a', '10:00'), row('b', '10:03')], shown)).toEqual([
    true,
    true,
    false,
  ]);
  expect(stickyTimeFlags([row('b', '10:03')], shown)).toEqual([true]);
});

describe('labels', () => {
  const now = new Date(2024, 2, 20, 0, 1);
  beforeEach(() => jest.useFakeTimers({ now }));
  afterEach(() => jest.useRealTimers());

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

  test('nothing for what is no time', () => {
    expect(formatChatTime('soon', 'en')).toBe('');
  });
});
