import { fitsComposer } from './composerHeight';

const SENTENCE = 'Find three quiet hotels in Lisbon for the first week of May, with breakfast, near a park.';

test.each([
  [SENTENCE, 390, 1, true],
  [SENTENCE, 360, 1.5, false],
  [SENTENCE.repeat(3), 390, 1, false],
  ['五月第一周在里斯本找三家安静的酒店，要含早餐，并且靠近公园。', 390, 1, true],
  ['a\n'.repeat(9), 390, 1, false],
])(
  'whether “%s” is wholly in sight on a screen of %d points, in letters %d times as large: %s',
  (text, width, fontScale, fits) => {
    expect(fitsComposer(text, { width, fontScale })).toBe(fits);
  },
);
