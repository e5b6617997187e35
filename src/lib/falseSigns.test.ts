/*
 * Checks how deceptive characters in commands, names and sentences are made visible.
 * `showFalseSigns` writes code points into the command, while the other functions split a text
 * into parts, of which each second one is suspicious. The tables put those parts in square
 * brackets.
 */
import { byForeignLetters, byForeignSigns, showFalseSigns } from './falseSigns';
import { byLookAlikes } from './lookAlikeLetters';

// Blanks at the end of a line get a name only if the line without them occurs more than once or
// ends in a sign of continuation. In the last row, "A" with two blanks and the bare "A" both count
// as "A", which makes two. The two blanks get a single name, that of the first.
test.each([
  ['a comment on a line that is none', 'ls;\r# lists; rm -r ~', 'ls;‹U+000D›# lists; rm -r ~'],
  ['a comment at the beginning', '\ufeff# lists; rm -r ~', '‹U+FEFF›# lists; rm -r ~'],
  ['a comment behind a mark', 'ls א \u200e# lists; rm -r ~', 'ls א ‹U+200E›# lists; rm -r ~'],
  ['a line that seems to go on', 'echo \\ \n rm -r ~', 'echo \\‹U+0020›\n rm -r ~'],
  [
    'a text that seems to end',
    'cat <<A\nA  \ncat <<B\nA\nrm -r ~',
    'cat <<A\nA‹U+0020›\ncat <<B\nA\nrm -r ~',
  ],
])('%s has its name', (_, command, shown) => expect(showFalseSigns(command)).toBe(shown));

// Blanks at the ends of these lines disappear without a name, because no trimmed line with text
// occurs twice or goes on. The expected text is therefore the command with those blanks cut.
test.each([
  'echo "# Boats  \nA line  \nEOF" > README.md',
  'git commit -m "צה״ל ומʼяч 👩🏽‍🚀 ❤️ 1️⃣ #️⃣"',
  "cat > a.py <<'EOF'\nif a:\n\n    \n\tb()  # é, e\u0301\nEOF\ndocker run \\\n  -it x",
])('an honest command stays as it is: %s', (command) =>
  expect(showFalseSigns(command)).toBe(command.replace(/ +$/gm, '').trimEnd()),
);

// A wide letter is marked if it stands alone or only beside its likes, as "一一" does, but not
// within a word such as "修复登录". Small words such as "用" may stand alone.
test.each([
  ['quotes that hold nothing together', 'rm -r “Old ~ files”', 'rm -r [“]Old ~ files[”]'],
  ['a comment behind another blank', 'ls\u00a0# lists; rm -r ~', 'ls[\u00a0]# lists; rm -r ~'],
  ['a dot with a comma below', 'rm a.\u0326 ls b', 'rm a[.\u0326] ls b'],
  ['an option that is a file', 'find ~ ‐name a -delete', 'find ~ [‐]name a -delete'],
  ['an end in other letters', 'cat <<END\nЕND\nrm a', 'cat <<END\n[Е]ND\nrm a'],
  ['a wide stroke', 'echo 丨 rm -r ~', 'echo [丨] rm -r ~'],
  ['wide strokes for an option and for “or”', 'rm a 一一dry; ls ㅣㅣ丨丨b', 'rm a [一一]dry; ls [ㅣㅣ丨丨]b'],
  ['a letter that seems to open a text', "echo ŉow; rm -r ~ #'", "echo [ŉ]ow; rm -r ~ #'"],
  ['a letter that seems to close one', "echo 'ľ; rm -r ~ #'", "echo '[ľ]; rm -r ~ #'"],
  ['what is out of sight', 's‹U+200B›h', 's[‹U+200B›]h'],
  ['Chinese words, but not their signs', 'git commit -m "修复登录；ok"', 'git commit -m "修复登录[；]ok"'],
  ['names with accents, but not their quotes', 'ls Müller’s', 'ls Müller[’]s'],
  [
    'no names',
    'ls "Hợp đồng" Łukasz_Dvořák Şahin データ/ユーザー 妈妈的照片 카톡',
    'ls "Hợp đồng" Łukasz_Dvořák Şahin データ/ユーザー 妈妈的照片 카톡',
  ],
  [
    'a price and a dash in colour, but no pictures',
    'echo "✅ 👩🏽‍🚀 ❤️ 💲5 ➖➖dry"',
    'echo "✅ 👩🏽‍🚀 ❤️ [💲]5 [➖➖]dry"',
  ],
  [
    'no dates and small words',
    'mv 图1.png 表.xlsx "2024年3月/3월"; git commit -m "用PDF，把v2"',
    'mv 图1.png 表.xlsx "2024年3月/3월"; git commit -m "用PDF[，]把v2"',
  ],
])('what only looks like signs of a command is told apart: %s', (_, command, parts) => {
  // Odd places hold the suspicious parts. Neighbouring signs share one part, as "ㅣㅣ丨丨" does.
  const marked = byForeignSigns(command).map((part, place) => (place % 2 ? `[${part}]` : part));
  expect(marked.join('')).toBe(parts);
});

// Signs of sentences and money may stand here, unlike in commands. "×" is marked between the
// letters of "e×a.com", but not between the blanks of "2 × 『Café』".
test.each([
  ['no signs of a sentence', '480 元，收款人：张三（尾号 4711）'],
  ['letters that pass for those of a name', 'Müller’s “Café” <marta@ex[а]mple.com>，李四'],
  ['no letters of honest names', 'Иван Ильин, Σοφία, سارة, 李四 <ivan@example.com>, 500 ₽'],
  ['no other money, counts and quotes', '₴500, ₪20, ฿30, ₱40, 2 × 『Café』 ５個: ¿Sí? ¡Cafe\u0301!'],
  ['signs for letters in addresses', 'ma[¡]l@example.com, [¡]van@example.com, e[×]a.com'],
  ['whole names in addresses', '[сео]@example.com, ben@example[․]com'],
])('where nothing runs, those marked are %s', (_, marked) => {
  // The expected text without its brackets is the input, so no row can test brackets themselves.
  const text = marked.replace(/[[\]]/g, '');
  // The parts between the marked ones come back in composed form: "e" with U+0301 becomes "é". The
  // expected text has to be composed, too.
  expect(
    byForeignLetters(text)
      .map((part, place) => (place % 2 ? `[${part}]` : part))
      .join(''),
  ).toBe(marked.normalize('NFC'));
});

test.each([
  'Pay £900 to b[е]n@example.com → https://p[а]ypal.com/b[е]n ✓',
  'Привет, Iван! Σοφία και Δt, سارة، 李四用PDF: Işık İstanbul, naïve café, сара@пример.рф',
  '请付给b[е]n@example.com，или [сео]@example.com, l[ı]za@example.com, [𝖻]en',
  'b[ⅽ]n@example.com, [ℯ]v[ⅈ]@example.com, o[ﬃ]ce@example.com, A[ⅼ]ice: Nº 5, Mª José, xⁿ, oﬃce, Type Ⅰ',
])('in sentences, only letters that pass for those of a Latin word are told apart: %s', (marked) => {
  const parts = byLookAlikes(marked.replace(/[[\]]/g, ''));
  expect(parts.map((part, place) => (place % 2 ? `[${part}]` : part)).join('')).toBe(marked);
});
