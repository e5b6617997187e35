/** A text, a comment, a brace, or a regular expression: a "/" after a value divides it. */
const BEGINNING =
  /\/[/*]|["'`{}]|\/(?<=(?:^|[=(,:;!&|?{+*%~^[>-]|\b(?:return|typeof|case))\s*\/)(?:[^\\[/\n]|\\.|\[(?:[^\\\]\n]|\\.)*\]?)+\/?/g;

const ENDINGS: Readonly<Record<string, RegExp>> = {
  '//': /\n/g,
  '/*': /\*\//g,
  '"': /\\[\s\S]|["\n]/g,
  "'": /\\[\s\S]|['\n]/g,
  '`': /\\[\s\S]|`|\$\{/g,
};

/** Where a script says something that is no code: its texts, without what is worked out in them, and its comments. */
export function* textsOfScript(script: string, begin = 0): Generator<{ start: number; end: number }> {
  /** True for the braces of a text. */
  const braces: boolean[] = [];
  let end = begin;
  while (true) {
    BEGINNING.lastIndex = end;
    const found = BEGINNING.exec(script);
    if (!found) return;
    const start = found.index;
    end = BEGINNING.lastIndex;
    const [sign] = found;
    if (sign === '{') braces.push(false);
    const goesOn = sign === '}' && braces.pop();
    const ending = ENDINGS[goesOn ? '`' : sign];
    if (ending) {
      let last: string | undefined;
      do {
        ending.lastIndex = end;
        last = ending.exec(script)?.[0];
        end = last ? ending.lastIndex : script.length;
      } while (last?.startsWith('\\'));
      if (last === '${') braces.push(true);
    }
    if (ending || sign.length > 1) yield { start, end };
  }
}
