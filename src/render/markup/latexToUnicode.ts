import { namedSigns } from './wechatEmoji';

export const LATEX_UNICODE = namedSigns(`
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

/** Between dollar signs, or between "\\(" and "\\)". */
const SPAN =
  /\$\$([^$\n]+)\$\$|\$([^$\n]*)\$|\\\(((?:(?!\\[()])[^\n])*)\\\)|\\\[((?:(?!\\[[\]])[^\n])*)\\\]/g;
const BOLD = /\\(?:mathbf|mathrm|mathit|textbf)\s*\{([^{}]*)\}/g;

function spelledOut(formula: string): string | null {
  let known = true;
  const spelled = formula
    .replace(BOLD, '**$1**')
    .replace(/\\([a-z]+)/gi, (_, command: string) => {
      const sign = LATEX_UNICODE.get(command);
      known &&= sign !== undefined;
      return sign ?? '';
    })
    .replace(/\\([%$_&#{}])/g, '$1');
  return known && !/[a-z]{2}/i.test(spelled) ? spelled.trim() : null;
}

/** No formula goes over a blank line. */
const DISPLAYED =
  /^([ \t]*)(?:\$\$((?:[^$\n]|\n(?![ \t]*\n)){1,1000})\$\$|\\\[((?:(?!\\[[\]])[^\n]|\n(?![ \t]*\n)){1,1000})\\\])[ \t]*$/gm;
const FRACTION = /\\[dt]?frac\s*\{([^{}]*)\}\s*\{([^{}]*)\}/g;
const ROOT = /\\sqrt\s*(?:\[(\d)\])?\s*\{([^{}]*)\}/g;
const POWER = /\^(?:\{([\d+=()n-]+)\}|([\dn]))/g;
const NAMES = /\\(?=(?:sin|cos|tan|log|ln|exp|lim|max|min|det|gcd)(?![a-z]))/gi;
const LAYOUT = /\\(?:left|right|displaystyle)(?![a-z])|\\[,;!:]|\\q?quad(?![a-z])/gi;
/** Signs that stand between two things. */
const BETWEEN = /[←-⇿≈∼≃≅≡∝×÷·∗⋆±∓≤≥≠≪≫∈∉⊂⊆∪∩]/;

const grouped = (part: string) => (/^[\w.\\]*$/.test(part.trim()) ? part.trim() : `(${part.trim()})`);

/** "2" and "1/2" are not "21/2", and the square of "1/2" is not "1/2²". */
function apart(part: string, before: string, after: string): string {
  if (after.startsWith('<sup>') || before === '/') return `(${part})`;
  const isFraction = part.includes('/');
  return (isFraction && /[\w)>]/.test(before) ? ' ' : '') + part + (/^[\w(√]/.test(after) ? ' ' : '');
}

const replaceApart = (line: string, pattern: RegExp, write: (first: string, second: string) => string) =>
  line.replace(pattern, (whole: string, first = '', second: string, place: number) =>
    apart(write(first, second), line[place - 1] ?? '', line.slice(place + whole.length)),
  );

const signOf = (command: string, name: string): string => {
  const sign = LATEX_UNICODE.get(name) ?? command;
  return BETWEEN.test(sign) ? ` ${sign} ` : sign;
};

/** A formula as one line of text, where all of it can be said like that. */
function formulaLine(formula: string): string | null {
  const powers = formula
    .replace(POWER, (_, several: string | undefined, one: string) => `<sup>${several ?? one}</sup>`)
    .replace(/\\(?:text|mathrm|operatorname)\s*\{([^{}\\]*)\}/g, '$1');
  const roots = replaceApart(
    powers,
    ROOT,
    (degree, inner) => `${degree && `<sup>${degree}</sup>`}√${grouped(inner)}`,
  );
  const fractions = replaceApart(roots, FRACTION, (above, below) => `${grouped(above)}/${grouped(below)}`);
  const line = fractions
    .replace(LAYOUT, ' ')
    .replace(NAMES, '')
    .replace(/\\([a-z]+)/gi, signOf)
    .replace(/\s+/g, ' ')
    .trim();
  return /[\\{}&]/.test(line) ? null : line.replaceAll('*', '\\*');
}

/** Gives what stands for a formula that can't be said in plain text. */
type KeepFormula = (formula: string) => string;
const asWritten: KeepFormula = (formula) => formula;

/** Formulas that stand on lines of their own. */
export const displayedFormulas = (text: string, keep = asWritten): string =>
  text.includes('$$') || text.includes('\\[')
    ? text.replace(DISPLAYED, (whole, indent: string, inDollars?: string, inBrackets = '') => {
        const line = formulaLine(inDollars ?? inBrackets);
        return line === null ? keep(whole) : indent + line;
      })
    : text;

/** Short formulas as plain text, where every command has a sign of its own. */
export function latexSpansToUnicode(text: string, keep = asWritten): string {
  if (!text.includes('\\')) return text;
  let result = '';
  let from = 0;
  const span = new RegExp(SPAN);
  for (let match = span.exec(text); match; match = span.exec(text)) {
    const [whole, ...inner] = match;
    const formula = inner.find((part) => part !== undefined) ?? '';
    if (!/\\[a-z]/i.test(formula)) {
      // A price, not a formula: its second dollar sign may open one.
      if (whole.startsWith('$')) span.lastIndex = match.index + whole.length - 1;
      continue;
    }
    result += text.slice(from, match.index) + (spelledOut(formula) ?? keep(whole));
    from = match.index + whole.length;
  }
  return result + text.slice(from);
}
