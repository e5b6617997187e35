import { cutText } from '@/lib/cutText';
import type { Fields } from '@/lib/isRecord';
import { filledText, firstString, textsOrNumbers } from '../rows/toolInput';

const MAX_LENGTH = 60;
const MIN_CUT_LENGTH = 30;
/** Only the start is searched for a program: what follows may be a whole file. */
const SEARCHED_LENGTH = 4000;

/** What a command is for: its description, or the name of the program that it starts. */
export function commandSummary(input: Fields): string {
  const described = filledText(input.description).replace(/\s+/g, ' ');
  if (described) return described.length > MAX_LENGTH ? cutAtWord(described) : described;
  const line = textsOrNumbers(input.cmd).join(' ') || firstString(input, ['command', 'cmd']);
  return programOf(line.slice(0, SEARCHED_LENGTH));
}

function cutAtWord(text: string): string {
  const head = cutText(text, MAX_LENGTH - 1);
  const blank = head.lastIndexOf(' ');
  return `${(blank > MIN_CUT_LENGTH ? head.slice(0, blank) : head).replace(/[\s,;:，；：、.。]+$/, '')}…`;
}

const BLANKS = /[^\S\n]+/y;
const REDIRECTION = /\d*(?:&>>?|[<>]{1,3}&?)\s*(?:"[^"]*"|'[^']*'|[^\s;|&<>]+)?/y;
const SEPARATOR = /&&|\|\||[;|&\n]/y;
// An unclosed quote counts as a letter. The lookahead prevents backtracking, which would take exponential
// time with a few quotes.
const WORD = /(?:(?=("[^"]*"|'[^']*'|[^\s;|&<>]))\1)+/y;

const ASSIGNMENT = /^[A-Za-z_]\w*\+?=/;
const PROGRAM = /^[A-Za-z0-9][\w.+-]{0,39}$/;

const wordSet = (list: string): ReadonlySet<string> => new Set(list.split(' '));
/** Commands that run the command after them. */
const WRAPPERS = wordSet('sudo env nohup time exec command builtin nice ionice do then else !');
const OPTIONS_WITH_VALUE = wordSet('-u -g -n -c -p -C');
/** Commands that don't tell the purpose of the line: the search goes on with the next command. */
const SHELL_WORDS = wordSet(
  'cd pushd popd export set unset source . true : local declare shopt umask alias for while until if elif case ' +
    'select function fi done esac { } trap ulimit wait',
);

/** "cd app && sudo -u web git push" starts "git". */
function programOf(line: string): string {
  let offset = 0;
  const read = (pattern: RegExp) => {
    pattern.lastIndex = offset;
    const [found = ''] = pattern.exec(line) ?? [];
    offset += found.length;
    return found;
  };

  let skipsCommand = false;
  let followsWrapper = false;
  let valueFollows = false;
  while (offset < line.length) {
    if (read(BLANKS) || read(REDIRECTION)) continue;
    if (read(SEPARATOR)) {
      skipsCommand = false;
      followsWrapper = false;
      valueFollows = false;
      continue;
    }
    const word = read(WORD).replace(/^[({]+(?=.)/, '');
    if (!word) offset += 1;
    if (!word || skipsCommand || ASSIGNMENT.test(word)) continue;
    if (valueFollows) {
      valueFollows = false;
    } else if (WRAPPERS.has(word)) {
      followsWrapper = true;
    } else if (followsWrapper && /^(?:-|\d+$)/.test(word)) {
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
