import { formulaText } from './formulaText';
import { keepAsWritten, latexSpansToUnicode, type ReplaceFormula } from './latexToUnicode';

/** A formula on its own lines. A blank line ends it. */
const DISPLAYED_FORMULA =
  /^([ \t]*)(?:\$\$((?:[^$\n]|\n(?![ \t]*\n)){1,1000})\$\$|\\\[((?:(?!\\\])[^\n]|\n(?![ \t]*\n)){1,1000})\\\])([.,;。，；]?)[ \t]*$/gm;
/**
 * A formula within a line. No space follows the first dollar sign, and no letter or digit surrounds the
 * formula: "$5 or $6" isn't one.
 */
const INLINE_FORMULA =
  /(?<![\w\\$])(\$\$?)(?![\s$])((?:\\\$|[^$\n])+)(?<![\s\\])\1(?![\dA-Z_$])|\\[([]((?:(?!\\[()[\]])[^\n])+)\\[)\]]/g;
/** An index or exponent after a word: "CO$_2$", "25$^\circ$C". */
const INDEX_OR_EXPONENT =
  /(?<!\\)\$((?:[_^](?:\{(?:[^{}$\n]|\{[^{}$\n]*\})+\}|\\?[a-z]+|[\d+-])){1,2}(?: ?[A-Z])?)\$/g;
/** "$5$" is a price, "$2x$" and "$1/2$" are formulas. */
const IS_FORMULA = /[\\^_=]|^[a-z]{1,2}\b|^\d+[a-z]$|^(?=.*[-+*/×÷])\d[\d\s.,%()·+*/×÷-]*[\d)%]$/i;

/** Replaces formulas by plain text. `replaceFormula` is called for those that plain text can't express. */
export function formulasAsText(text: string, replaceFormula: ReplaceFormula = keepAsWritten): string {
  if (!/\$|\\[([]/.test(text)) return text;
  const result = text
    .replace(DISPLAYED_FORMULA, (whole, indent: string, inDollars?: string, inBrackets = '', end = '') => {
      const formula = inDollars ?? inBrackets;
      if (!/[\\^_=]/.test(formula)) return whole;
      const lines = formulaText(formula);
      return lines === null ? replaceFormula(whole) : indent + lines.replaceAll('\n', `\n${indent}`) + end;
    })
    .replace(INDEX_OR_EXPONENT, (whole, index: string) => formulaText(index) ?? whole)
    .replace(INLINE_FORMULA, (whole, _, inDollars?: string, inBrackets = '') => {
      const formula = (inDollars ?? inBrackets).trim();
      const line = IS_FORMULA.test(formula) ? formulaText(formula) : null;
      return line?.replaceAll('\n', '; ') ?? whole;
    });
  return latexSpansToUnicode(result, replaceFormula);
}
