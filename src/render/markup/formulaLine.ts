import { LATEX_UNICODE } from './latexToUnicode';
import { smallSigns } from './smallSigns';
import { namedSigns } from './wechatEmoji';

const SIGNS: ReadonlyMap<string, string> = new Map([
  ...LATEX_UNICODE,
  ...namedSigns(`
    leqslant ≤ geqslant ≥ lt < gt > angle ∠ triangle △ perp ⊥ parallel ∥ mid ∣ vert | lvert | rvert | prime ′
    epsilon ε varepsilon ε zeta ζ eta η kappa κ nu ν xi ξ rho ρ tau τ phi φ varphi φ chi χ psi ψ hbar ℏ ell ℓ
    Gamma Γ Theta Θ Lambda Λ Xi Ξ Pi Π Sigma Σ Phi Φ Psi Ψ iint ∬ oint ∮ supset ⊃ supseteq ⊇ varnothing ∅
    land ∧ wedge ∧ lor ∨ vee ∨ neg ¬ lnot ¬ oplus ⊕ otimes ⊗ rightleftharpoons ⇌ { { } } % % $ $ # # & & | ‖
  `),
]);
/** Signs that stand between two things. */
const BETWEEN = /[←-⇿⇌≈∼≃≅≡∝×÷·∗⋆±∓≤≥≠≪≫∈∉⊂⊆⊃⊇∪∩∧∨⊥∥∣<>]/;
const ABOVE_LETTERS = namedSigns('bar \u0304 overline \u0304 hat \u0302 tilde \u0303 dot \u0307 ddot \u0308');
const FUNCTION = /^(?:(?:arc)?(?:sin|cos|tan)|cot|sec|csc|log|ln|lg|exp|lim|max|min|det|gcd|arg)$/;
const TEXT = /^(?:text(?:rm|it)?|math(?:rm|it|bb|cal|sf)|operatorname|boxed)$/;
const LETTER = /^\p{L}\p{M}*$/u;
/** Few fonts have the arrow above a letter. */
const BOLD = /^(?:mathbf|textbf|boldsymbol|vec|overrightarrow)$/;
const GAP = /^(?:[ ,;:]|q?quad|displaystyle|limits)$/;
const SIZES = /\\(?:(?:left|right)(?![a-z])\.?|[bB]igg?[lr]?(?![a-z])|!)/g;
/** Equations below each other. */
const SYSTEM = /^(?:align(?:ed)?|gather(?:ed)?|split|cases)\*?$/;
const BRACED_SYSTEM = /\\\{ ?\\begin\{(?:aligned|array\} ?\{[lcr]*)\}/g;

const TOKEN = /\\(?:[a-z]+|\\(?:\[-?[\d.]+ ?(?:pt|em|ex|mm|cm)\])?|[\s\S])|[\s\S]/gi;
const LONGEST = 1000;

const SINGLE = /^[\p{L}\p{M}\p{N}.*_⁺⁻[\]]*$/u;
const PRODUCT = /^[\p{L}\p{M}\p{N}.*_⁺⁻[\]]*(?:\([^()]*\))?$/u;
const grouped = (part: string, whole = SINGLE) =>
  whole.test(part.trim()) ? part.trim() : `(${part.trim()})`;

/** "2" and "1/2" are not "21/2", and the square of "1/2" is not "1/2²". */
function apart(part: string, before: string, next: string): string {
  if (next === '^' || before.endsWith('/')) return `(${part})`;
  const gap = /[\p{L}\p{N})*]$/u.test(before) && !part.startsWith('√') ? ' ' : '';
  return gap + part + (/^[\w(\\]/.test(next) ? ' ' : '');
}

function script(mark: string, part: string, before = ''): string {
  const small = smallSigns(part.replaceAll(' ', ''), mark === '^' ? 'sup' : 'sub');
  if (small !== null) return small;
  return /(?:lim|max|min)$/.test(before) ? `(${part.trim()}) ` : mark + grouped(part, /^(?:\w+|.)$/u);
}

const tidy = (said: string): string =>
  said
    .replace(/ +/g, ' ')
    .replace(/(?<=[([{]|°(?=.[CF]\b)|^) | (?=[)\]},.]|$)|(?<=[△∠Δ]) (?=\w)|, ?(?=[,=])|^\n/gm, '')
    // At the beginning of a line they would make a list or a quote.
    .replace(/^(?:([-+]) |(?=>))/gm, (_, sign = '\\') => sign)
    .replace(/[_[\]]/g, '\\$&');

/** A formula as text, where all of it can be said like that. Only systems of equations take several lines. */
export function formulaLine(formula: string): string | null {
  if (formula.length > LONGEST) return null;
  const plain = formula.replace(/\s+/g, ' ').replace(/\\?\*/g, '∗').replace(SIZES, '');
  const tokens = plain.replace(BRACED_SYSTEM, '\\begin{cases}').match(TOKEN) ?? [];
  let at = 0;
  let isKnown = true;
  /** Stands between the columns of a system. */
  let column: string | undefined;

  const next = () => tokens[at] ?? '';
  function upTo(end: string): string {
    let said = '';
    while (at < tokens.length && next() !== end) said += say(said);
    isKnown &&= next() === end;
    at += 1;
    return said;
  }
  function part(): string {
    while (next() === ' ') at += 1;
    return say('');
  }
  function say(before: string): string {
    const token = tokens[at++] ?? '';
    if (token === '{') return upTo('}');
    if (token === '^' || token === '_') return script(token, part(), before);
    if (token === '&' && column !== undefined) return column;
    if (token.startsWith('\\\\') && column !== undefined) return '\n';
    if (token.startsWith('\\')) return command(token.slice(1), before);
    isKnown &&= !/^[}&]?$/.test(token);
    if (token === '~') return ' ';
    return token === '<' ? ' < ' : token;
  }
  function command(name: string, before: string): string {
    if (/^[dtc]?frac$/.test(name))
      return apart(`${grouped(part(), PRODUCT)}/${grouped(part())}`, before, next());
    if (name === 'sqrt') {
      const degree = next() === '[' ? script('^', upTo(']').slice(1)) : '';
      return apart(`${degree}√${grouped(part(), /^[\p{L}\p{Nd}.]*$/u)}`, before, next());
    }
    if (name === 'begin') {
      const kind = part();
      isKnown &&= SYSTEM.test(kind);
      column = kind === 'cases' ? ', ' : '';
      return '\n';
    }
    if (name === 'end') {
      const kind = part();
      isKnown &&= SYSTEM.test(kind) || kind === 'array';
      return '';
    }
    if (name === 'xrightarrow' && next() === '{') return ` —${part()}→ `;
    if (TEXT.test(name)) return part();
    if (BOLD.test(name)) return part().replace(/^\w+$/, '**$&**');
    if (GAP.test(name)) return ' ';
    if (FUNCTION.test(name))
      return (/[\w)]$/.test(before) ? ' ' : '') + name + (/^[a-z\d\\]/i.test(next()) ? ' ' : '');
    const above = ABOVE_LETTERS.get(name);
    if (above) {
      const below = part();
      // Over more than a letter, it means something else than over each of them.
      isKnown &&= LETTER.test(below);
      return below + above;
    }
    const sign = SIGNS.get(name);
    isKnown &&= sign !== undefined;
    return sign && BETWEEN.test(sign) ? ` ${sign} ` : (sign ?? '');
  }
  const said = upTo('');
  return isKnown ? tidy(said) : null;
}
