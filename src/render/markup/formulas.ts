import { isPlainFormula, OPENING } from '@/render/markdown/plainFormulas';
import { formulaLine } from './formulaLine';
import { asWritten, type KeepFormula, latexSpansToUnicode } from './latexToUnicode';

/** On lines of its own. No formula goes over a blank line. */
const DISPLAYED =
  /^([ \t]*)(?:\$\$((?:\\\$|[^$\n]|\n(?![ \t]*\n)){1,1000})\$\$|\\\[((?:(?!\\[[\]])[^\n]|\n(?![ \t]*\n)){1,1000})\\\])([.,;。，；]?)[ \t]*$/gm;

const BETWEEN = String.raw`(?=[^\s$])(?:\\\$|[^$\n])+(?<=\S)|(?=\s)(?<!\d \$)(?:\\\$|[^$\n])+(?<=\s)`;
/** A unit may follow right behind a formula with a command: "$5\sqrt{2}$cm". */
const CLOSING = String.raw`\$\1(?:(?<=\\[a-z][^$\n]*\$+)(?!\d)|(?![\w({$\\]))`;
const IN_DOLLARS = String.raw`${OPENING}(\$?)(${BETWEEN})${CLOSING}`;
const IN_BRACKETS = String.raw`(?<!\w)\\[([]((?:(?!\\[()[\]])[^\n])+)\\[)\]]`;
const IN_TEXT = new RegExp(`${IN_DOLLARS}|${IN_BRACKETS}`, 'g');

const IN_BRACES = String.raw`\{(?:[^{}$\n]|\{[^{}$\n]{1,20}\}){1,20}\}`;
const INDEX = String.raw`[_^](?:[A-Za-z\d*+-]|\\[a-z]+(?:${IN_BRACES})?|${IN_BRACES})`;
/** "^\circ C", but not "_ID" */
const INDEX_UNIT = String.raw` ?(?:(?<!_[A-Za-z])[A-Z]|\\(?:text|mathrm)\{[^{}$\n]{1,9}\})`;
const INDICES = String.raw`(?:${INDEX}){1,2}(?:${INDEX_UNIT})?`;
/** Nothing else stands in dollar signs: "CO$_2$", "m$^2$". But "$_a$b" are variables. */
const BEHIND_WORDS = new RegExp(
  String.raw`(?<![\\$])\$${INDICES}(?:\$\$${INDICES})*\$(?!\{|(?<=_[A-Za-z]\$)[A-Za-z_])`,
  'g',
);

/** "{1, 2, a}", but no name. */
const SET = /^\\\{(?!.*[a-z]{2}).*\\\}$/i;
/** No sum has a dollar sign on either side. */
const NUMBER = /^[-+]?\d+(?:[.,]\d+)*%?$/;

function inText(whole: string, formula: string): string {
  const isFormula =
    /\\[a-z$,!|]/i.test(formula) ||
    SET.test(formula.trim()) ||
    (NUMBER.test(formula) && whole.startsWith('$')) ||
    (isPlainFormula(formula.trim()) && (/[=^]/.test(formula) || /^(?:\$[^\s$]|\\\()/.test(whole)));
  const lines = isFormula ? formulaLine(formula) : null;
  return lines?.replace(/(?<!=)\n/g, ';\n').replaceAll('\n', ' ') ?? whole;
}

/** A text that says its formulas in words and signs. */
export function formulasAsText(text: string, keep: KeepFormula = asWritten): string {
  if (!/\$|\\[([]/.test(text)) return text;
  const said = text
    .replace(DISPLAYED, (whole, indent: string, inDollars?: string, inBrackets = '', end = '') => {
      const formula = inDollars ?? inBrackets;
      // "$$" may be the price level of a restaurant, and "\[Your name\]" stands in a letter.
      if (!formula.includes('\\') && !isPlainFormula(formula.replace(/\s+/g, ' ').trim())) return whole;
      const lines = formulaLine(formula);
      return lines === null ? keep(whole) : indent + lines.replaceAll('\n', `\n${indent}`) + end;
    })
    .replace(BEHIND_WORDS, (whole) => formulaLine(whole.replaceAll('$', '')) ?? whole)
    .replace(
      IN_TEXT,
      (whole, _, inDollars: string | undefined, inBrackets = '', place: number, all: string) => {
        const before = all.slice(all.lastIndexOf('\n', place - 1) + 1, place);
        const formula = inDollars ?? inBrackets;
        // In a row of a table, "\|" is a bar.
        const shown = inText(whole, /^ *\|/.test(before) ? formula.replaceAll('\\|', '|') : formula);
        if (shown === whole) return whole;
        // "2" and "1/2" are not "21/2".
        const gap = /\d$/.test(before) && /^\d/.test(shown) ? ' ' : '';
        const isBold = before.split('**').length % 2 === 0;
        return gap + (isBold ? shown.replaceAll('**', '') : shown);
      },
    );
  return latexSpansToUnicode(said, keep);
}
