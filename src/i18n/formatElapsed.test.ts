import { formatElapsed } from './formatElapsed';
import type { UiLanguage } from './languages';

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
