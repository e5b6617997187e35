import { t } from '@/i18n/translation';
import { actionProgressText, downloadProgressText } from './downloadProgress';

test.each([
  [1_048_576, 4_194_304, '1.0 / 4.0 MB'],
  [512_000, 1_000_000, '500 / 977 KB'],
  [300, 0, '1 KB'],
  [2_000_000, 0, '1.9 MB'],
])('%p of %p bytes: %s', (received, total, text) =>
  expect(downloadProgressText({ received, total })).toBe(text),
);

test('the label of a running step is shown before the first byte arrives', () => {
  const label = 'Preparing phone version 40%';
  expect(actionProgressText(t, { received: 0, total: 0, label }, true)).toBe(label);
  expect(actionProgressText(t, { received: 0, total: 0 }, true)).toBe('');
  expect(actionProgressText(t, { received: 300, total: 0 }, false)).toBe('1 KB');
});
