/** Of two dollar signs, the first opens something and the second closes it. In prices and code they don't. */
export const OPENING = String.raw`(?:(?<![\w^)\]}.+?])|(?=\$\\[a-z]))(?<![$\\])\$(?!(?<=\|.)\||(?<=\| .) \|)`;

/** Begins and ends like a formula, and is no sum of money. */
const FORMULA =
  /^(?!_[^\w{]|[\d.,]+[kmbt]?(?:$|, ))[-+±(|[\wα-ω△∠](?:[\w\s+\-*\\/=<>≤≥≠≈±×÷·^()[\]{}|,.:'′!%°α-ω△∠]{0,200}(?:[\w)\]}|'′!%°α-ω]|\^[*+-]))?$/i;
/** "sin", "CO_2" and "NaCl", but not "ID". */
const KNOWN_WORDS =
  /(?<![A-Za-z])(?:sin|cos|tan|log|ln|lg|max|min|(?=\w*[a-z_])(?:(?:[HCNOSPFIK]|Na|Mg|Al|Si|Cl|Ca|Mn|Fe|Cu|Zn|Ag|Ba)(?:_\d)?){2,})(?![A-Za-z])/g;
/** Of a sentence, or of a name. "mc" and "kx" are products. */
const WORDS = /[a-z]{5}|[a-z]{2}[),.:]* +[a-z]|[a-z][),.:]* +[a-z]{2}|_[a-z]{2}/i;

/** "dx" and "dW", also in "2xdx". "$db$" and "$do$" are names. */
const DIFFERENTIAL = /(?<=(?<![A-Za-z])|\d[a-z])d(?:[fhl-np-z]|[A-Z]|[θφω])(?![A-Za-z])/g;

/** "F_浮", "F_{浮}" */
const HAN_INDEX = /_\{?\p{Script=Han}{1,6}\}?/gu;
/** "x = 5 米". While a reply grows, a nought stands behind its last word. */
const HAN_UNIT =
  /(?<=[=≈<>≤≥][^=\p{Script=Han}]{0,60}\d ?)\p{Script=Han}{1,4}(?:\/\p{Script=Han}{0,3})?(?=0?$|[ ,)])/gu;

/** Without a command it may also be a price, a name or code. */
export function isPlainFormula(text: string): boolean {
  const formula = text.replace(HAN_INDEX, '_1').replace(HAN_UNIT, 'm');
  if (!FORMULA.test(formula)) return false;
  const letters = formula.replace(KNOWN_WORDS, 'x').replace(DIFFERENTIAL, ' x');
  return !/[a-z]{2}/i.test(letters) || (/[=^]|_\{/.test(letters) && !WORDS.test(letters));
}

/** The beginning of a formula at the end of a text, but no price. */
const HALF = new RegExp(
  String.raw`${OPENING}(?:\$|(?![,;.]|(?<=\d .)\s|[\d.,]+(?:[^\w^(\\]|[kmbt]|$)))([^$\n]*)$`,
  'i',
);

/** What its first command may still say doesn't count. */
const mayBecomeFormula = (half: string): boolean =>
  isPlainFormula(`x=${half.split('\\')[0]?.replace(/\s+/g, ' ').trim()}0`);

/** The beginning of "$^2$" or "$_{max}$". In "5$", the dollar sign is that of a price. */
const HALF_INDEX =
  /(?<![\\$])(?:(?<=[a-z)\]])\$|\$[_^](?:[{\\][^$\n]{0,40}|[a-z\d*+-](?:[a-z]?|[_^][^$\s]{0,20}))?)$/i;
export const withoutHalfIndex = (text: string): string => text.replace(HALF_INDEX, '');

/** While a text grows, the formula at its end waits until it is whole. `half` finds it behind its first sign. */
export const withoutHalfFormula = (text: string, half = HALF): string =>
  text.replace(half, (whole, formula = '') => (mayBecomeFormula(formula) ? '' : whole));
