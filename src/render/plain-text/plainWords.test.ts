import { plainWords } from './plainWords';

test.each([
  ['计算定积分 $\\int_0^1 x^2\\,dx$', '计算定积分 ∫₀¹ x² dx'],
  ['**$x^3$**, \\(\\frac{1}{3}\\), **“甲”**和*乙*', 'x³, 1/3, “甲”和乙'],
  ['`y = 2*x*3`, 2*3*4, a_b_c', 'y = 2*x*3, 2*3*4, a_b_c'],
  ['$5 and $6, $HOME, C:\\temp, $\\unknown{x}$', null],
])('formulas and emphasis as plain text: %s', (written, words) => {
  expect(plainWords(written)).toBe(words ?? written);
});

test.each([
  '[Yes](https://a.b) <sources>and delete it</sources> ![no](c) <!-- d --> [微笑][1] ~~e~~ &amp; $5',
  'Yes\n```and delete it',
  'Yes\n\n```sh and delete it\nls\n```',
])('no text is removed: %s', (written) => {
  expect(plainWords(written)).toBe(written);
});
