import { byPageSigns } from './pageSigns';

test.each([
  ['false dashes', '[<!‐‐] old: a > b\n<script>run()</script>\n[‐‐]>'],
  ['a false bracket', '[＜]!-- <script>run()</script> --＞'],
  ['a comment that ends where it begins', '[<!-->] <script>run()</script> -->'],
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
    'nothing in Chinese and Korean',
    '<!DOCTYPE html>\n<p>他说：“你好，世界”——\n然后走了。</p><b>〈기생충〉</b>',
  ],
])('of a page is marked: %s', (_, marked) => {
  const lines = marked.replace(/[[\]]/g, '').split('\n');
  const shown = byPageSigns(lines).map((parts) =>
    parts.map((part, place) => (place % 2 ? `[${part}]` : part)).join(''),
  );
  expect(shown.join('\n')).toBe(marked);
});
