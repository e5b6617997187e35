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

const SPAN = /\$\$([^$\n]+)\$\$|\$([^$\n]*)\$/g;
const BOLD = /\\(?:mathbf|mathrm|mathit|textbf)\s*\{([^{}]*)\}/g;

function spelledOut(formula: string, signs: ReadonlyMap<string, string>): string | null {
  let known = true;
  const spelled = formula
    .replace(BOLD, '**$1**')
    .replace(/\\([a-z]+)/gi, (_, command: string) => {
      const sign = signs.get(command);
      known &&= sign !== undefined;
      return sign ?? '';
    })
    .replace(/\\([%$_&#{}])/g, '$1');
  return known && !/[a-z]{2}/i.test(spelled) ? spelled.trim() : null;
}

const DISPLAYED = /^([ \t]*)\$\$[ \t]*\n((?:[^$\n]|\n(?![ \t]*\n)){1,1000}?)\n?[ \t]*\$\$[ \t]*$/gm;
const FRACTION = /\\[dt]?frac\s*\{([^{}]*)\}\s*\{([^{}]*)\}/g;
const ROOT = /\\sqrt\s*\{([^{}]*)\}/g;
const POWER = /\^(?:\{([\d+=()n-]+)\}|([\dn]))/g;
const NAMES = /\\(?=(?:sin|cos|tan|log|ln|exp|lim|max|min|det|gcd)(?![a-z]))/gi;
const LAYOUT = /\\(?:left|right|displaystyle)(?![a-z])|\\[,;!:]|\\q?quad(?![a-z])/gi;

const grouped = (part: string) => (/^[\w.\\]*$/.test(part.trim()) ? part.trim() : `(${part.trim()})`);

/** A formula as one line of text, where all of it can be said like that. */
function formulaLine(formula: string): string | null {
  const line = formula
    .replace(POWER, (_, several: string | undefined, one: string) => `<sup>${several ?? one}</sup>`)
    .replace(/\\(?:text|mathrm|operatorname)\s*\{([^{}\\]*)\}/g, '$1')
    .replace(ROOT, (_, inner: string) => `√${grouped(inner)}`)
    .replace(FRACTION, (_, above: string, below: string) => `${grouped(above)}/${grouped(below)}`)
    .replace(LAYOUT, ' ')
    .replace(NAMES, '')
    .replace(/\\([a-z]+)/gi, (command, name: string) => LATEX_UNICODE.get(name) ?? command)
    .replace(/\s+/g, ' ')
    .trim();
  return /[\\{}&]/.test(line) ? null : line.replaceAll('*', '\\*');
}

/** Formulas that stand on lines of their own. Those that are too much for a line stay as written. */
export const displayedFormulas = (text: string): string =>
  text.includes('$$')
    ? text.replace(DISPLAYED, (whole, indent: string, formula: string) => {
        const line = formulaLine(formula);
        return line === null ? whole : indent + line;
      })
    : text;

/** Short formulas between dollar signs as plain text, where every command has a sign of its own. */
export function latexSpansToUnicode(text: string, signs = LATEX_UNICODE): string {
  if (!text.includes('$') || !text.includes('\\')) return text;
  let result = '';
  let from = 0;
  const span = new RegExp(SPAN);
  for (let match = span.exec(text); match; match = span.exec(text)) {
    const [whole, alone, within = ''] = match;
    const formula = alone ?? within;
    if (!/\\[a-z]/i.test(formula)) {
      // A price, not a formula: its second dollar sign may open one.
      span.lastIndex = match.index + whole.length - 1;
      continue;
    }
    const spelled = spelledOut(formula, signs);
    if (spelled === null) continue;
    result += text.slice(from, match.index) + spelled;
    from = match.index + whole.length;
  }
  return result + text.slice(from);
}
