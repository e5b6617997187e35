import { LATEX_UNICODE } from './latexToUnicode';
import { toScriptCharacters } from './scriptCharacters';
import { parseNamedSigns } from './wechatEmoji';

const SIGNS: ReadonlyMap<string, string> = new Map([
  ...LATEX_UNICODE,
  ...parseNamedSigns(`
    leqslant ≤ geqslant ≥ lt < gt > angle ∠ triangle △ perp ⊥ parallel ∥ mid ∣ vert | lvert | rvert | prime ′ { { } } % % $ $ # # & &
    epsilon ε varepsilon ε zeta ζ eta η kappa κ nu ν xi ξ rho ρ tau τ phi φ varphi φ chi χ psi ψ hbar ℏ ell ℓ
    Gamma Γ Theta Θ Lambda Λ Pi Π Sigma Σ Phi Φ Psi Ψ oint ∮ supset ⊃ supseteq ⊇ varnothing ∅ setminus ∖
    land ∧ lor ∨ neg ¬ oplus ⊕ otimes ⊗ rightleftharpoons ⇌ langle ⟨ rangle ⟩ lfloor ⌊ rfloor ⌋ lceil ⌈ rceil ⌉
  `),
]);
const MARKS = parseNamedSigns('bar \u0304 overline \u0304 hat \u0302 tilde \u0303 dot \u0307 ddot \u0308');
const FUNCTION = /^(?:(?:arc)?(?:sin|cos|tan)h?|cot|log|ln|lg|exp|lim|max|min|det|gcd)$/;
const WORDS = /^(?:text(?:rm|it)?|math(?:rm|it|bb|cal)|operatorname|vec)$/;
const BOLD = /^(?:mathbf|textbf|boldsymbol)$/;
const BETWEEN = /[←-⇿∈-∋≈-≥⊂-⊇∩∪×÷·±∓≠≡∼∝∧∨∣∥⊥⇌<>]/;

const LAYOUT = /\\(?:left|right|[bB]igg?[lr]?|displaystyle|limits)(?![a-z])\.?|\\!/g;
const TOKEN = /\\\\(?:\[[^[\]]*\])?|\\[a-z]+|\\?[\s\S]/gi;
const LONGEST = 1000;

/** A fraction between two placeholders, until its neighbours are known: "1/2" alone, but "(1/2)x". */
const FRACTION = /\ue000([^\ue000\ue001]*)\ue001/g;
const resolveFractions = (text: string): string =>
  text.replace(FRACTION, (whole, inner: string, place: number) => {
    const before = text.slice(0, place).trimEnd();
    const after = text.slice(place + whole.length).trimStart();
    if (/\d$/.test(before) && /^\d+\/\d+$/.test(inner)) return ` ${inner}`;
    return /[\p{L}\p{N})/÷√]$/u.test(before) || /^[\p{L}\p{N}(/√^⁰-⁹²³]/u.test(after) ? `(${inner})` : inner;
  });

const grouped = (part: string, isWhole: RegExp) => (isWhole.test(part) ? part : `(${part})`);
const PRODUCT = /^(?:[\p{L}\p{M}\p{N}.,′!]|\([^()]*\))*$/u;
const SINGLE = /^(?:[\d.,]+|d?\p{L}|\([^()]*\))[\p{M}\p{Lm}\p{No}₀-₉′]*$/u;

export function formulaText(formula: string): string | null {
  if (formula.length > LONGEST) return null;
  const tokens = formula.replace(/\s+/g, ' ').replace(LAYOUT, '').match(TOKEN) ?? [];
  let at = 0;
  let isKnown = true;

  function upTo(end: string): string {
    let text = '';
    while (at < tokens.length && tokens[at] !== end) text += next();
    at += 1;
    return resolveFractions(text);
  }
  function part(): string {
    while (tokens[at] === ' ') at += 1;
    return resolveFractions(next()).trim();
  }
  function next(): string {
    const token = tokens[at++] ?? '';
    if (token === '{') return upTo('}');
    if (token === '&' || token === '~') return ' ';
    if (token === '*' || token === '\\*') return '∗';
    if (token.startsWith('\\\\')) return '\n';
    if (token.startsWith('\\')) return command(token.slice(1));
    if (token !== '^' && token !== '_') return token;
    const script = part();
    const small = toScriptCharacters(script.replaceAll(' ', ''), token === '^' ? 'sup' : 'sub');
    return small ?? token + grouped(script, /^.$/u);
  }
  function command(name: string): string {
    if (/^[,;: ]?$/.test(name) || /^q?quad$/.test(name)) return ' ';
    if (/^[dt]?frac$/.test(name)) return `\ue000${grouped(part(), PRODUCT)}/${grouped(part(), SINGLE)}\ue001`;
    if (name === 'sqrt') {
      const degree = tokens[at] === '[' ? (toScriptCharacters(upTo(']').slice(1), 'sup') ?? '') : '';
      const root = `${degree}√${grouped(part(), SINGLE)}`;
      return /^[\w\\(]/.test(tokens[at] ?? '') ? `${root} ` : root;
    }
    if (name === 'begin') return part() && '\n';
    if (name === 'end') return part() && '';
    if (WORDS.test(name)) return part();
    if (BOLD.test(name)) return `**${part()}**`;
    if (FUNCTION.test(name)) return ` ${name} `;
    const sign = SIGNS.get(name) ?? '';
    const mark = MARKS.get(name);
    if (mark) {
      const letter = part();
      isKnown &&= letter.length === 1;
      return letter + mark;
    }
    isKnown &&= sign !== '';
    return BETWEEN.test(sign) ? ` ${sign} ` : sign;
  }

  const text = upTo('')
    .replace(/ +/g, ' ')
    .replace(/(?<=lim|max|min) _|(?<=[([{]) /g, '')
    .replace(/ ?\n\s*/g, '\n')
    .replace(/^([-+]) /gm, '$1')
    .replace(/[_|[\]]/g, '\\$&')
    .trim();
  return isKnown ? text : null;
}
