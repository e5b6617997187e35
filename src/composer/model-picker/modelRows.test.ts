/*
 * Checks the rows that the model picker shows: how prices are written, what screen readers say,
 * and how the user's own keys are told apart.
 */
import { chatModel } from '@/conversations/models/chatModels';
import { catalogueRows, ownKeyRows } from './modelRows';

const CLAUDE = 'claude:claude-opus-5-5';

// A price needs two finite numbers. 0 is a price, but null, empty text and a missing side are not,
// and one bad side hides the other.
test.each([
  ['both numbers', { input: 1500, output: 7500.4 }, '1,500 / 7,500'],
  ['numbers as text', { input: '60', output: '240' }, '60 / 240'],
  ['free of charge', { input: 0, output: 0 }, '0 / 0'],
  ['one of them null', { input: 1500, output: null }, ''],
  ['one of them empty', { input: '', output: 240 }, ''],
  ['one of them missing', { input: 5 }, ''],
  ['no number', { input: 'n/a', output: 240 }, ''],
])('a price with %s', (_, price, shown) => {
  const [row] = catalogueRows([chatModel(CLAUDE)], { models: { [CLAUDE]: price } }, 'en');
  expect(row?.price).toBe(shown);
});

test('screen readers get everything that a row shows', () => {
  // Only `CLAUDE` has a price here, so the label of the other model has to end after its tag.
  const spoken = (value: string) =>
    catalogueRows([chatModel(value)], { models: { [CLAUDE]: { input: 1500, output: 7500 } } }, 'en')[0]
      ?.accessibilityLabel;
  expect([spoken(CLAUDE), spoken('palvu:x')]).toEqual([
    'Claude Opus 5.5 · In 1,500 · Out 7,500 credits/1M tokens',
    'Auto · Top hybrid model',
  ]);
});

test('API keys with the same name also show their last characters', () => {
  // The hint defaults to the id, which is why `k1` ends up as "••••k1".
  const key = (id: string, name: string, provider: string, hint = id) => ({
    id,
    name,
    provider,
    hint,
    models: [{ id: 'a:b' }],
  });
  const rows = ownKeyRows(
    [
      key('k1', 'Work', 'openai'),
      key('k2', 'Work', 'custom'),
      key('k3', 'Home', 'xai'),
      key('k4', '', 'deepseek'),
      key('k5', '', 'custom'),
    ],
    'en',
  );
  // `k1` and `k2` share a name across two providers. `k4` and `k5` have no name and show their
  // provider instead.
  expect(rows.map(({ value, tag, brand }) => [value, tag, brand])).toEqual([
    ['byok:k1:a:b', 'Work ••••k1', 'gpt'],
    ['byok:k2:a:b', 'Work ••••k2', 'byok'],
    ['byok:k3:a:b', 'Home', 'xai'],
    ['byok:k4:a:b', 'DeepSeek', 'deepseek'],
    ['byok:k5:a:b', 'Other (OpenAI-compatible)', 'byok'],
  ]);
});
