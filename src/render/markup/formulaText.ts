import { LATEX_UNICODE } from './latexToUnicode';
import { parseNamedSigns } from './namedSigns';
import { toSuperOrSubscript } from './superscripts';

const SIGNS: ReadonlyMap<string, string> = new Map([
  ...LATEX_UNICODE,
  ...parseNamedSigns(`
    leqslant ≤ geqslant ≥ lt < gt > angle ∠ triangle △ perp ⊥ parallel ∥ mid ∣ vert | lvert | rvert | prime ′ { { } } % % $ $ # # & &
    epsilon ε varepsilon ε zeta ζ eta η kappa κ nu ν xi ξ rho ρ tau τ phi φ varphi φ chi χ psi ψ hbar ℏ ell ℓ
    Gamma Γ Theta Θ Lambda Λ Pi Π Sigma Σ Phi Φ Psi Ψ oint ∮ supset ⊃ supseteq ⊇ varnothing ∅ setminus ∖
    land ∧ lor ∨ neg ¬ oplus ⊕ otimes ⊗ rightleftharpoons ⇌ langle ⟨ rangle ⟩ lfloor ⌊ rfloor ⌋ lceil ⌈ rceil ⌉
  `),
]);
const ACCENTS = parseNamedSigns('bar \u0304 overline \u0304 hat \u0302 tilde \u0303 dot \u0307 ddot \u0308');
const FUNCTION_COMMAND = /^(?:(?:arc)?(?:sin|cos|tan)h?|cot|log|ln|lg|exp|lim|max|min|det|gcd)$/;
const TEXT_COMMAND = /^(?:text(?:rm|it)?|math(?:rm|it|bb|cal)|operatorname|vec)$/;
const BOLD_COMMAND = /^(?:mathbf|textbf|boldsymbol)$/;
/** Signs with a space on both sides. */
const OPERATOR = /[←-⇿∈-∋≈-≥⊂-⊇∩∪×÷·±∓≠≡∼∝∧∨∣∥⊥⇌<>]/;

const LAYOUT_COMMAND = /\\(?:left|right|[bB]igg?[lr]?|displaystyle|limits)(?![a-z])\.?|\\!/g;
const TOKEN = /\\\\(?:\[[^[\]]*\])?|\\[a-z]+|\\?[\s\S]/gi;
const MAX_FORMULA_LENGTH = 1000;

/** A fraction between two placeholders, until its neighbours are known: "1/2" alone, but "(1/2)x". */
const FRACTION = /\ue000([^\ue000\ue001]*)\ue001/g;
const resolveFractions = (text: string): string =>
  text.replace(FRACTION, (whole, inner: string, offset: number) => {
    const before = text.slice(0, offset).trimEnd();
    const after = text.slice(offset + whole.length).trimStart();
    if (/\d$/.test(before) && /^\d+\/\d+$/.test(inner)) return ` ${inner}`;
    return /[\p{L}\p{N})/÷√]$/u.test(before) || /^[\p{L}\p{N}(/√^⁰-⁹²³]/u.test(after) ? `(${inner})` : inner;
  });

/** Adds brackets, except around a part that matches `needsNoBrackets`: "√2", but "√(a+b)". */
const bracketedUnless = (part: string, needsNoBrackets: RegExp) =>
  needsNoBrackets.test(part) ? part : `(${part})`;
/** "2ab", which needs no brackets above a fraction's line. */
const PRODUCT = /^(?:[\p{L}\p{M}\p{N}.,′!]|\([^()]*\))*$/u;
/** "12" or "x₁", which needs no brackets below a fraction's line or a root. */
const SINGLE = /^(?:[\d.,]+|d?\p{L}|\([^()]*\))[\p{M}\p{Lm}\p{No}₀-₉′]*$/u;

/**
 * Writes a LaTeX formula as plain text: "\frac{1}{2}x^2" becomes "(1/2)x²". Returns null if it has a command
 * without a plain equivalent.
 */
export function formulaText(formula: string): string | null {
  if (formula.length > MAX_FORMULA_LENGTH) return null;
  const tokens = formula.replace(/\s+/g, ' ').replace(LAYOUT_COMMAND, '').match(TOKEN) ?? [];
  let position = 0;
  /** False once a command without a plain equivalent was read. */
  let isExpressible = true;

  function readUntil(end: string): string {
    let text = '';
    while (position < tokens.length && tokens[position] !== end) text += readNext();
    position += 1;
    return resolveFractions(text);
  }
  function readArgument(): string {
    while (tokens[position] === ' ') position += 1;
    return resolveFractions(readNext()).trim();
  }
  function readNext(): string {
    const token = tokens[position++] ?? '';
    if (token === '{') return readUntil('}');
    if (token === '&' || token === '~') return ' ';
    if (token === '*' || token === '\\*') return '∗';
    if (token.startsWith('\\\\')) return '\n';
    if (token.startsWith('\\')) return readCommand(token.slice(1));
    if (token !== '^' && token !== '_') return token;
    const script = readArgument();
    const small = toSuperOrSubscript(script.replaceAll(' ', ''), token === '^' ? 'sup' : 'sub');
    return small ?? token + bracketedUnless(script, /^.$/u);
  }
  function readCommand(name: string): string {
    if (/^[,;: ]?$/.test(name) || /^q?quad$/.test(name)) return ' ';
    if (/^[dt]?frac$/.test(name))
      return `\ue000${bracketedUnless(readArgument(), PRODUCT)}/${bracketedUnless(readArgument(), SINGLE)}\ue001`;
    if (name === 'sqrt') {
      const degree =
        tokens[position] === '[' ? (toSuperOrSubscript(readUntil(']').slice(1), 'sup') ?? '') : '';
      const root = `${degree}√${bracketedUnless(readArgument(), SINGLE)}`;
      return /^[\w\\(]/.test(tokens[position] ?? '') ? `${root} ` : root;
    }
    // Leaves out the name in "\begin{matrix}".
    if (name === 'begin') return readArgument() && '\n';
    if (name === 'end') return readArgument() && '';
    if (TEXT_COMMAND.test(name)) return readArgument();
    if (BOLD_COMMAND.test(name)) return `**${readArgument()}**`;
    if (FUNCTION_COMMAND.test(name)) return ` ${name} `;
    const sign = SIGNS.get(name) ?? '';
    const accent = ACCENTS.get(name);
    if (accent) {
      const letter = readArgument();
      isExpressible &&= letter.length === 1;
      return letter + accent;
    }
    isExpressible &&= sign !== '';
    return OPERATOR.test(sign) ? ` ${sign} ` : sign;
  }

  // The last replacement escapes characters that markdown would read as marks.
  const text = readUntil('')
    .replace(/ +/g, ' ')
    .replace(/(?<=lim|max|min) _|(?<=[([{]) /g, '')
    .replace(/ ?\n\s*/g, '\n')
    .replace(/^([-+]) /gm, '$1')
    .replace(/[_|[\]]/g, '\\$&')
    .trim();
  return isExpressible ? text : null;
}
