import type { Env } from 'markdown-it';
import { copyParser } from '@/render/markdown/markdownParser';
import { shownAddresses } from '@/render/markdown/shownAddresses';
import { setCodeAside } from './codeParts';
import { SetAside } from './placeholders';

/** "[fair]: https://…", which may also stand in quotes and lists. */
const DEFINITION = /^((?:[ \t>]|(?:[-*+]|\d{1,9}[.)])[ \t])*)\[((?:[^[\]\\]|\\.)+)\]:/gm;
const ITEM = /[^ \t>]/;
const LINE_IN_QUOTE = /\n[ \t>]*/g;

/**
 * Markdown hides the lines that say where links lead. Here only those stay out of sight that a link needs: whoever
 * shares a reply would else share lines that they have never seen.
 */
export function definitionsInSight(text: string): string {
  if (!text.includes(']:')) return text;
  const aside = new SetAside();
  const prose = setCodeAside(text, aside);
  if (prose.search(DEFINITION) < 0) return text;

  const env: Env = {};
  const shown = shownAddresses(copyParser.parse(text, env));
  const known = new Set<string>();
  let isBelowText = false;
  const drawn = prose.replace(DEFINITION, (line, place: string, written: string) => {
    const label = copyParser.utils.normalizeReference(written.replace(LINE_IN_QUOTE, ' '));
    const definition = env.references?.[label];
    if (!definition) return line;
    // The first one counts.
    const isNeeded = !known.has(label) && shown.has(definition.href);
    known.add(label);
    const isCutOff = isNeeded && isBelowText && !ITEM.test(place);
    isBelowText = !isNeeded;
    if (!isNeeded) return `${place}\\${line.slice(place.length)}`;
    return isCutOff ? `${place}\n${line}` : line;
  });
  return aside.restore(drawn);
}
