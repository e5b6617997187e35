/*
 * Checks the labels for durations and for past times, including the limits between one wording and
 * the next.
 */
import type { UiLanguage } from './languages';
import { agoLabel, formatElapsed, lastUsedLabel } from './timeLabels';
import { t } from './translation';

// 3725 seconds are 1 hour, 2 minutes and 5 seconds, but the seconds are dropped once there are
// hours. Negative and NaN input count as zero.
test.each<[number, UiLanguage, string]>([
  [3725, 'en', '1h 2m'],
  [3600, 'pt-BR', '1 h 0 min'],
  [125, 'en', '2m 5s'],
  [59.9, 'en', '59s'],
  [-5, 'en', '0s'],
  [Number.NaN, 'en', '0s'],
  [3725, 'zh-TW', '1 小時 2 分'],
  [3725, 'zh-CN', '1 小时 2 分'],
  [125, 'zh-CN', '2 分 5 秒'],
])('%d seconds in %s: %s', (seconds, language, label) => {
  expect(formatElapsed(seconds, language)).toBe(label);
});

describe('how long ago', () => {
  beforeEach(() => jest.useFakeTimers({ now: new Date('2026-03-20T12:00:00Z') }));
  afterEach(() => jest.useRealTimers());

  // Whole minutes decide: 11:59:01 is 0 minutes ago and 12:05 is -5, so both are "just now". 2879
  // minutes are still "yesterday", while 2880 become a date.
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
    // For an unreadable time the label is empty, and so is this one, without a bare "Last used".
    expect(lastUsedLabel(time, t)).toBe(label && `Last used ${label}`);
  });
});
