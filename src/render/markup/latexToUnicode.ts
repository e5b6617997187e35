/*
 * Holds a table of LaTeX command names with their Unicode signs and uses it to replace short
 * formulas in a text. latexSpansToUnicode goes through the delimited spans from left to right and
 * gives those with a command to inUnicode; where that returns null, replaceFormula decides what is
 * shown.
 */
import { parseNamedSigns } from './namedSigns';

export const LATEX_UNICODE = parseNamedSigns(`
  rightarrow → to → longrightarrow → mapsto ↦ leftarrow ← gets ← longleftarrow ← leftrightarrow ↔
  Rightarrow ⇒ implies ⇒ Leftarrow ⇐ Leftrightarrow ⇔ iff ⇔ uparrow ↑ downarrow ↓ approx ≈
  sim ∼ simeq ≃ cong ≅ equiv ≡ propto ∝ times × div ÷ cdot ·
  ast ∗ star ⋆ pm ± mp ∓ le ≤ leq ≤ ge ≥ geq ≥
  ne ≠ neq ≠ ll ≪ gg ≫ infty ∞ partial ∂ nabla ∇ sqrt √
  sum ∑ prod ∏ int ∫ pi π mu µ alpha α beta β gamma γ
  delta δ Delta Δ theta θ lambda λ sigma σ omega ω Omega Ω degree °
  circ ° bullet • ldots … dots … cdots ⋯ in ∈ notin ∉ subset ⊂
  subseteq ⊆ cup ∪ cap ∩ forall ∀ exists ∃ emptyset ∅ therefore ∴ because ∵
  checkmark ✓
`);

/**
 * One group for each kind of delimiter, none crossing a line. A closing dollar sign before a digit
 * doesn't count, so "$5 and $6" is no span.
 */
const FORMULA =
  /\$\$([^$\n]+)\$\$|(?<!\$)\$((?:(?!\*\*)[^$\n])*)\$(?!\d)|\\\(((?:(?!\\[()])[^\n])*)\\\)|\\\[((?:(?!\\[[\]])[^\n])*)\\\]/g;
const FONT_COMMAND = /\\(?:mathbf|mathrm|mathit|textbf)\s*\{([^{}]*)\}/g;

function inUnicode(formula: string): string | null {
  let allKnown = true;
  // Font commands go first, or their names would count as unknown.
  const spelled = formula
    .replace(FONT_COMMAND, '**$1**')
    .replace(/\\([a-z]+)/gi, (_, command: string) => {
      const sign = LATEX_UNICODE.get(command);
      allKnown &&= sign !== undefined;
      return sign ?? '';
    })
    .replace(/\\([%$_&#{}])/g, '$1');
  // Two letters in a row are refused: "\alpha x" becomes "α x", but "\alpha xy" gives null.
  return allKnown && !/[a-z]{2}/i.test(spelled) ? spelled.trim() : null;
}

/** Returns what is shown instead of a formula that plain text can't express. */
export type ReplaceFormula = (formula: string) => string;
export const keepAsWritten: ReplaceFormula = (formula) => formula;

/** Replaces short formulas in which each command has a Unicode character. */
export function latexSpansToUnicode(text: string, replaceFormula = keepAsWritten): string {
  if (!text.includes('\\')) return text;
  let result = '';
  let from = 0;
  // A copy, so that lastIndex starts at 0 in each call.
  const span = new RegExp(FORMULA);
  for (let match = span.exec(text); match; match = span.exec(text)) {
    const [whole, ...inner] = match;
    const formula = inner.find((part) => part !== undefined) ?? '';
    // In "$5 or $\pi$" the first match is "$5 or $"; going back one character lets "$\pi$" match
    // next.
    if (!/\\[a-z]/i.test(formula)) {
      // A price, not a formula. Its second dollar sign may start a formula.
      if (whole.startsWith('$')) span.lastIndex = match.index + whole.length - 1;
      continue;
    }
    result += text.slice(from, match.index) + (inUnicode(formula) ?? replaceFormula(whole));
    from = match.index + whole.length;
  }
  return result + text.slice(from);
}
