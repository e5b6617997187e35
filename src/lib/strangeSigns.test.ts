/*
 * Runs showStrangeSigns on whole shell commands: signs that only pass for shell syntax come back
 * as their code in ‹›, honest commands come back unchanged, and thousands of nested texts must not
 * exhaust memory.
 */
import { showStrangeSigns } from './strangeSigns';

// Plain double quotes protect curly ones only while no shell runs the words. The text behind "ssh
// nas" is read again as a command, and so is the part within $( ), while “b” beside that part
// stays.
test.each([
  ['quotes that hold nothing together', 'rm -r “Old ~ files”', 'rm -r ‹U+201C›Old ~ files‹U+201D›'],
  ['the end of a command that is none', 'rm -r old； ls ~/a', 'rm -r old‹U+FF1B› ls ~/a'],
  ['an option that is a file', "find ~ ‐name '*.tmp' -delete", "find ~ ‹U+2010›name '*.tmp' -delete"],
  ['a question that isn’t asked', '[ -f\u00a0/a ] && rm -r ~', '[ -f‹U+00A0›/a ] && rm -r ~'],
  ['a letter for a quote', 'echo ᑊa; rm -r ~', 'echo ‹U+144A›a; rm -r ~'],
  [
    'behind a quote in a quote',
    "echo $'it\\'s' “a; rm -r ~” '",
    "echo $'it\\'s' ‹U+201C›a; rm -r ~‹U+201D› '",
  ],
  ['what another shell runs', 'ssh nas "rm -r “a b”"', 'ssh nas "rm -r ‹U+201C›a b‹U+201D›"'],
  ['what runs within a text', 'a "“b” $(echo “c; d”)"', 'a "“b” $(echo ‹U+201C›c; d‹U+201D›)"'],
  ['what is handed to it', 'bash <<A\nrm “a b”\nA', 'bash <<A\nrm ‹U+201C›a b‹U+201D›\nA'],
  ['beside what is handed in', 'cat <<A; rm “a b”\n“”\nA', 'cat <<A; rm ‹U+201C›a b‹U+201D›\n“”\nA'],
  [
    'an end that is set in by blanks',
    'cat <<-A\n  A\ncat <<B\nA\nrm a',
    'cat <<-A\n‹U+0020› A\ncat <<B\nA\nrm a',
  ],
])('%s has its name', (_, command, shown) => expect(showStrangeSigns(command)).toBe(shown));

test.each([
  'git commit -m "修复“登录”；更新" -m \'« prêt » – it’s\' # “ok”',
  'git commit -m "$(cat <<\'EOF\'\nRename "Chat" to “Talk” – it’s\nEOF\n)" && git push',
  "cat <<-'EOF' | grep a\n\t“a” – b\n\tEOF",
  `ssh nas "git commit -m '“a” – b'"`,
  'cp Rechnung\\ –\\ Mai.pdf 报告（终稿）.docx Foto’s.txt 9.41\u202fAM.png Ω.txt ~/Музыка && echo ✅ 完成！ – ok',
  'echo "已完成；$(date +%F)；“$(ls | wc -l)” – $(a (b)) \\`“c”\\`"',
  "sed -i 's/’/'\"'\"'/g' a.md",
])('an honest command stays as it is: %s', (command) => expect(showStrangeSigns(command)).toBe(command));

test('texts within texts end no app', () => {
  const ends = Array.from({ length: 3000 }, (_, place) => `A${place}`);
  // The openings are built before reverse turns the array in place, so they run from A0 to A2999
  // and the ends from A2999 to A0. Each text thus lies within the one before, and reading stops
  // going deeper at depth 9.
  const command = [...ends.map((end) => `sh <<${end}`), ...ends.reverse()].join('\n');
  expect(showStrangeSigns(command)).toBe(command);
});
