import { cutText } from '@/lib/cutText';
import type { Fields } from '@/lib/isRecord';
import { filledText, firstString, textsOrNumbers } from '../rows/toolInput';

const LONGEST = 60;
const SHORTEST_CUT = 30;
/** Only the start is searched for a program: what follows may be a whole file. */
const SEARCHED_LENGTH = 4000;

export function commandSummary(input: Fields): string {
  const described = filledText(input.description).replace(/\s+/g, ' ');
  if (described) return described.length > LONGEST ? cutAtWord(described) : described;
  const line = textsOrNumbers(input.cmd).join(' ') || firstString(input, ['command', 'cmd']);
  return programOf(line.slice(0, SEARCHED_LENGTH));
}

function cutAtWord(text: string): string {
  const head = cutText(text, LONGEST - 1);
  const blank = head.lastIndexOf(' ');
  return `${(blank > SHORTEST_CUT ? head.slice(0, blank) : head).replace(/[\s,;:，；：、.。]+$/, '')}…`;
}

const BLANKS = /[^\S\n]+/y;
const REDIRECTION = /\d*(?:&>>?|[<>]{1,3}&?)\s*(?:"[^"]*"|'[^']*'|[^\s;|&<>]+)?/y;
const SEPARATOR = /&&|\|\||[;|&\n]/y;
// An unclosed quote counts as a letter. The lookahead prevents backtracking, which would take exponential
// time with a few quotes.
const WORD = /(?:(?=("[^"]*"|'[^']*'|[^\s;|&<>]))\1)+/y;

const ASSIGNMENT = /^[A-Za-z_]\w*\+?=/;
const PROGRAM = /^[A-Za-z0-9][\w.+-]{0,39}$/;

const words = (list: string): ReadonlySet<string> => new Set(list.split(' '));
/** Commands that run the command after them. */
const WRAPPERS = words('sudo env nohup time exec command builtin nice ionice do then else !');
const OPTIONS_WITH_VALUE = words('-u -g -n -c -p -C');
/** Commands that don't tell the purpose of the line: the search goes on with the next command. */
const SHELL_WORDS = words(
  'cd pushd popd export set unset source . true : local declare shopt umask alias for while until if elif case ' +
    'select function fi done esac { } trap ulimit wait',
);

function programOf(line: string): string {
  let at = 0;
  const take = (pattern: RegExp) => {
    pattern.lastIndex = at;
    const [found = ''] = pattern.exec(line) ?? [];
    at += found.length;
    return found;
  };

  let skipsCommand = false;
  let wrapped = false;
  let valueFollows = false;
  while (at < line.length) {
    if (take(BLANKS) || take(REDIRECTION)) continue;
    if (take(SEPARATOR)) {
      skipsCommand = false;
      wrapped = false;
      valueFollows = false;
      continue;
    }
    const word = take(WORD).replace(/^[({]+(?=.)/, '');
    if (!word) at += 1;
    if (!word || skipsCommand || ASSIGNMENT.test(word)) continue;
    if (valueFollows) {
      valueFollows = false;
    } else if (WRAPPERS.has(word)) {
      wrapped = true;
    } else if (wrapped && /^(?:-|\d+$)/.test(word)) {
      valueFollows = OPTIONS_WITH_VALUE.has(word);
    } else if (SHELL_WORDS.has(withoutQuotes(word))) {
      skipsCommand = true;
    } else {
      const name = withoutQuotes(word).split(/[/\\]/).at(-1) ?? '';
      return PROGRAM.test(name) ? name : '';
    }
  }
  return '';
}

const withoutQuotes = (word: string) => word.replace(/(?!^)[)}]+$/, '').replace(/^["']|["']$/g, '');
