/*
 * Checks the cost of a reply as the card would show it, as one title and a list of lines. The
 * cases cover records with sums only, with a separate build, and with a breakdown by parts.
 */
import { applyLanguage } from '@/i18n/translation';
import type { TurnCost } from '@/usage/credits/turnCost';
import { costTitle, creditAmount, creditLines } from './creditLines';
import { CREDIT_TEXTS } from './creditLineTexts';

// Token counts are formatted without a language argument, so the app's language has to be set
// before the cases run.
beforeAll(() => applyLanguage('en'));

const read = (cost: TurnCost) => {
  const texts = CREDIT_TEXTS.en;
  const lines = creditLines(cost, 'en', texts).map(
    ({ label, units, sub }) => `${label}: ${creditAmount(cost, units, 'en')}${sub && ` (${sub})`}`,
  );
  return [costTitle(cost, false, 'en', texts), ...lines];
};

// The first record has no unit and counts 1000 per credit: 2000 - 1500 leaves 500, the 0.5 of
// "Other". In the last one the parts add up to 4 of 1 credit, and the negative rest gives no line.
test.each<[string, TurnCost, string[]]>([
  ['old', { credits: 2000, billable_tokens: 1500 }, ['This reply · 2 credits', 'Model: 1.5', 'Other: 0.5']],
  [
    'old, with a build',
    { credits: 5, unit: 1, billable_tokens: 5, app_coder_credits: 4, tokens: 12_345 },
    ['This reply · 5 credits', 'Model: 1 (In 12.3K tokens)', 'App build: 4'],
  ],
  [
    'in parts',
    {
      credits: 1,
      unit: 1,
      engine: 'byok',
      provider_model: 'a0000000-0000-4000-8000-000000000001:tiny-2',
      breakdown: {
        model: { credits: 0, input_tokens: 123_456, output_tokens: 9999 },
        image: { count: 1, credits: 3 },
        expert: { count: 1, credits: 1 },
      },
    },
    ['This reply · 1 credit', 'tiny-2: 0 (In 123K · Out 9,999 tokens)', 'Images ×1: 3', 'Deep analysis: 1'],
  ],
])('the cost of a reply: %s', (_, cost, expected) => expect(read(cost)).toEqual(expected));

test('a reply without an amount has no record', () => {
  expect(costTitle({ unit: 1 }, false, 'en', CREDIT_TEXTS.en)).toBe('No credit record');
});
