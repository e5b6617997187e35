import { fileMarkdown } from './fileMarkdown';

test.each([
  ['headings', '<h1 align="center">\n  The\n  <br>title\n</h1>\n<b>x</b>', '# The title\n\n\n**x**'],
  [
    'pictures, also as links',
    '<img width=20 src="a b.png" alt="Logo"> <a href="https://a.b"><img src=\'c.png\'></a> <img alt="none">',
    '![Logo](<a b.png>) [![ ](c.png)](https://a.b) ',
  ],
  [
    'facts about itself',
    '---\ntitle: A\ntags:\n  - b\n---\n# A\n---',
    '```yaml\ntitle: A\ntags:\n  - b\n```\n# A\n---',
  ],
  ['a line above it', '---\n\nNote: a\n\n---\nb', null],
  ['comments', 'a<!-- b\n\nc -->d', 'ad'],
  [
    'formulas',
    '$$\\int_0^1 x^2 \\, dx = \\frac{1}{3}$$\n\nwhere $a<b$ and \\(c>d^2\\)',
    '∫₀¹ x² dx = 1/3\n\nwhere a<b and c>d²',
  ],
  [
    'what no text can say, dollar signs, escapes and code',
    '$\\xy{a}$, $5 to $6, \\$7, $HOME or C:\\me, see [x](y) and $PATH, \\[1\\] `$x^2$`\n```\n$$x^2$$\n```',
    null,
  ],
  [
    'the picture of a formula',
    '![a](https://a.b/svg?\\(x^2\\)) <img src="https://a.b/?$x^2$">',
    '![a](https://a.b/svg?\\(x^2\\)) ![ ](https://a.b/?$x^2$)',
  ],
  ['code, and words about HTML', '`<h1>` The <h1> tag\n```html\n<h1>a</h1><!-- b -->\n```', null],
])('a file with %s', (_, text, markdown) => {
  expect(fileMarkdown(text).trimStart()).toBe(markdown ?? text);
});
