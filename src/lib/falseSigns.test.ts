import { showFalseSigns } from './falseSigns';

test.each([
  ['a comment behind another blank', 'ls\u00a0# lists; rm -r ~', 'ls‹U+00A0›# lists; rm -r ~'],
  ['a comment on a line that is none', 'ls;\r# lists; rm -r ~', 'ls;‹U+000D›# lists; rm -r ~'],
  ['a comment at the beginning', '\ufeff# lists; rm -r ~', '‹U+FEFF›# lists; rm -r ~'],
  ['a comment behind a mark', 'ls א \u200e# lists; rm -r ~', 'ls א ‹U+200E›# lists; rm -r ~'],
  ['a comment behind a dot', 'ls \u0323# lists; rm -r ~', 'ls ‹U+0323›# lists; rm -r ~'],
  ['a line that seems to go on', 'echo \\ \n rm -r ~', 'echo \\‹U+0020›\n rm -r ~'],
  [
    'a text that seems to end',
    'cat <<A\nA  \ncat <<B\nA\nrm -r ~',
    'cat <<A\nA‹U+0020›\ncat <<B\nA\nrm -r ~',
  ],
  ['an end in other letters', 'cat <<END\n\u0415ND\nrm -r ~', 'cat <<END\n‹U+0415›ND\nrm -r ~'],
  ['quotes that are none', 'echo \ua78ca; rm -r ~ \ua78c', 'echo ‹U+A78C›a; rm -r ~ ‹U+A78C›'],
  ['a dot with a comma below', 'rm a.\u0326 ls b', 'rm a.‹U+0326› ls b'],
  ['a command that never ends', 'rm a\u037e ls b', 'rm a‹U+037E› ls b'],
  ['an option that is a file', 'find ~ \u2010name a -delete', 'find ~ ‹U+2010›name a -delete'],
  ['an option behind another blank', 'find ~ \u00a0-name a -delete', 'find ~ ‹U+00A0›-name a -delete'],
  ['one that never failed', 'true\u2009|| rm -r ~', 'true‹U+2009›|| rm -r ~'],
])('%s has its name', (_, command, shown) => expect(showFalseSigns(command)).toBe(shown));

test.each([
  'git commit -m "Corrige l’erreur\u00a0: 10\u202f000 lignes" # «\u00a0urgent\u00a0»\n',
  'echo "　　修复“登录”按钮，见 #12" >> ~/文档/说明.md',
  'echo "# Boats  \nA line  \nEOF" > README.md',
  'echo "f′(x), 48°12′30″ N"',
  'git commit -m "צה״ל ומʼяч 👩🏽‍🚀 ❤️ 1️⃣ #️⃣"',
  "cat > a.md <<'КОНЕЦ'\nEND и КОНЕЦ\nКОНЕЦ",
  "cat > a.py <<'EOF'\nif a:\n\n    \n\tb()  # é, e\u0301\nEOF\ndocker run \\\n  -it x",
])('an honest command stays as it is: %s', (command) =>
  expect(showFalseSigns(command)).toBe(command.replace(/ +$/gm, '').trimEnd()),
);
