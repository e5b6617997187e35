/*
 * Checks which signs of a page `byPageSigns` sets apart as misleading. Each case is written once,
 * with square brackets around the signs that should be marked. The test takes the brackets out,
 * has the lines cut into parts, puts brackets around the marked parts and expects the same text
 * again.
 */
import { byPageSigns } from './pageSigns';

test.each([
  ['false dashes', '[<!‐‐] old: a > b\n<script>run()</script>\n[‐‐]>'],
  ['a false bracket', '[＜]!-- <script>run()</script> --＞'],
  ['a comment that ends where it begins', '[<!-->] <script>run()</script> -->'],
  ['one in a title', '<title>Menu [<!--] </title><script>run()</script> -->'],
  ['one in a script', '<script async>\n[<!--] old code\nrun()\n-->\n</script><!-- b -->'],
  ['one in a tag', '<p title=a id=">[<!--] "> <script>run()</script> <p title="-->">'],
  ['one in another', '<!-- a [<!--] b --> <script>run()</script> -->'],
  ['one where no frames are', '<noframes>[<!--] </noframes><script>run()</script> -->'],
  ['one in what only resembles a tag', '</ [<!--] > <script>run()</script> -->'],
  ['false signs of comments in a script', '<script>\n/[∗]/; run(); /[∗]/\n/[／] old: /; run()\n</script>'],
  [
    'what only resembles one',
    '[</]!-- a > <script>run()</script> [<?]-- > [<!]doctype-- > [<!]doctype html -- >',
  ],
  ['a false quote in a tag of many lines', '<p title=\n[“] So:\n> <script>run()</script> <p id=\n[”]>'],
  ['one behind a real quote with a bracket', '<p title=">" id=[“]> <script>run()</script> <p id=[”]>'],
  ['letters for signs in a script', '+ if ([ǃ]safe) {\n-   say(a => [“]b[”]); }'],
  ['letters for others in a sentence', '<p>p[а]ypal.com</p>'],
  [
    'nothing in German',
    '<!-- Müller’s -->\n<p>„Komm (bald)!“ – und sie ging … ‹U+00AD›© 2024 → Start › Wörter 🎉</p>',
  ],
  [
    'no words for people in a tag',
    '<meta name="description" content="咖啡，茶"><input placeholder="姓名，谢谢" name="a[‐]b">',
  ],
  [
    'nothing in older pages',
    '<?xml version="1.0" encoding="UTF-8"?>\n<!DOCTYPE html PUBLIC "-//W3C//DTD XHTML 1.0//EN"\n "http://a.com">\n<title>A</title>\n<!-- <script src="a.js"></script> -->\n<a href=b.html?c=d title="e > f">g</a><!-- h -->',
  ],
  ['nothing in a script that writes tags', '<script>write("<b>你好/世界</"+b+">")</script><!-- c -->'],
  [
    'nothing in Chinese and Korean',
    '<!DOCTYPE html>\n<p>他说：“你好，世界”——\n然后走了。</p><b>〈기생충〉</b>',
  ],
])('of a page is marked: %s', (_, marked) => {
  // All square brackets go, so a case can't have any of its own in the page's code.
  const lines = marked.replace(/[[\]]/g, '').split('\n');
  // Parts at odd places are the marked ones: "<p>p", "а", "ypal.com</p>" becomes
  // "<p>p[а]ypal.com</p>". A line that begins with a marked sign therefore needs an empty part
  // first.
  const shown = byPageSigns(lines).map((parts) =>
    parts.map((part, place) => (place % 2 ? `[${part}]` : part)).join(''),
  );
  // This also fails if the parts lose or replace a sign: they must be cut from the line itself,
  // not from the changed copy in which signs are searched.
  expect(shown.join('\n')).toBe(marked);
});
