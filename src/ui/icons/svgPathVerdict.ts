/** `crash`: the data ends where a number is expected, which crashes Android's path parser. */
type PathVerdict = 'ok' | 'reject' | 'crash';

type Reader = { text: string; at: number; ranOut: boolean; malformed: boolean };

const SPACES = /[ \t\n\r\f\v\u00a0]+/y;
const COMMA = /,/y;
const SIGN = /[+-]/y;
const DIGITS = /\d+/y;
const FRACTION = /\.\d*/y;
/** "1e5", but not the units "1em" and "1ex". */
const EXPONENT = /[eE](?=[^mx])/y;
const POWER = /[+-]\d*|\d+/y;
const FLAG = /[01]/y;
const COMMAND = /[MZLHVCSQTA]/iy;
const NUMBER_START = /(?=[-+.\d])/y;

/** The arguments of each command: n for a number, f for a flag. */
const ARGUMENTS: Readonly<Record<string, string>> = {
  M: 'nn',
  L: 'nn',
  T: 'nn',
  H: 'n',
  V: 'n',
  S: 'nnnn',
  Q: 'nnnn',
  C: 'nnnnnn',
  A: 'nnnffnn',
  Z: '',
};

const MAX_STEPS = 1_000_000;

const isAtEnd = (reader: Reader) => reader.at >= reader.text.length;

/** Reads the pattern at the current position, if it is there. */
function take(reader: Reader, pattern: RegExp): string | null {
  pattern.lastIndex = reader.at;
  const found = pattern.exec(reader.text);
  if (!found) return null;
  reader.at += found[0].length;
  return found[0];
}

function parseListNumber(reader: Reader) {
  take(reader, SPACES);
  if (!isAtEnd(reader)) take(reader, SIGN);
  if (isAtEnd(reader)) {
    reader.ranOut = true;
    return;
  }
  const whole = take(reader, DIGITS);
  const fraction = take(reader, FRACTION);
  if (whole === null && fraction === null) reader.malformed = true;
  if (take(reader, EXPONENT) && !take(reader, POWER)) reader.malformed = true;
  take(reader, SPACES);
  take(reader, COMMA);
}

/** Flags need no separator between them. */
function parseFlag(reader: Reader) {
  take(reader, SPACES);
  if (isAtEnd(reader)) reader.ranOut = true;
  else if (!take(reader, FLAG)) reader.malformed = true;
  take(reader, COMMA);
  take(reader, SPACES);
}

/** Checks the data of a path, such as "M4 4h16v16z". */
export function svgPathVerdict(data: string): PathVerdict {
  const reader: Reader = { text: data, at: 0, ranOut: false, malformed: false };
  let command = '';
  take(reader, SPACES);
  for (let step = 1; !isAtEnd(reader) && !reader.ranOut; step += 1) {
    if (step > MAX_STEPS) return 'reject';
    const next = take(reader, COMMAND)?.toUpperCase();
    if (!command && next !== 'M') return 'reject';
    // Numbers without a command letter repeat the previous command, which isn't possible after Z.
    if (!next && (command === 'Z' || take(reader, NUMBER_START) === null)) return 'reject';
    command = next ?? command;
    for (const kind of ARGUMENTS[command] ?? '') {
      if (reader.ranOut) break;
      if (kind === 'f') parseFlag(reader);
      else parseListNumber(reader);
    }
    take(reader, SPACES);
  }
  if (reader.ranOut) return 'crash';
  return reader.malformed ? 'reject' : 'ok';
}
