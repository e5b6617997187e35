/*
 * Turns a LaTeX formula into text with Unicode signs, or into null if some part can't be said that
 * way. The cleaned formula is cut into tokens, and a recursive reader walks them: say takes one
 * token or braced group and hands commands to command, which reads its arguments through the same
 * functions. They share the cursor, the flag isKnown, which once false stays false, and the column
 * separator. Fractions travel between private marks until withFractions sees their neighbours;
 * tidy comes last.
 */
import { withoutShortChemistry } from './chemistry';
import { fraction, isGlued, root, withFractions } from './fractions';
import { LATEX_UNICODE } from './latexToUnicode';
import { smallSigns } from './smallSigns';
import { namedSigns } from './wechatEmoji';

/**
 * The later entry wins, so circ is ∘ here although LATEX_UNICODE gives °.
 */
const SIGNS: ReadonlyMap<string, string> = new Map([
  ...LATEX_UNICODE,
  ...namedSigns(`
    leqslant ≤ geqslant ≥ lt < gt > angle ∠ triangle △ perp ⊥ parallel ∥ mid ∣ vert | lvert | rvert | prime ′
    epsilon ε varepsilon ε zeta ζ eta η kappa κ nu ν xi ξ rho ρ tau τ phi φ varphi φ chi χ psi ψ hbar ℏ ell ℓ
    Gamma Γ Theta Θ Lambda Λ Xi Ξ Pi Π Sigma Σ Phi Φ Psi Ψ iint ∬ oint ∮ supset ⊃ supseteq ⊇ varnothing ∅
    land ∧ wedge ∧ lor ∨ vee ∨ neg ¬ lnot ¬ oplus ⊕ otimes ⊗ rightleftharpoons ⇌ { { } } % % $ $ # # & & | ‖
    circ ∘ odot ⊙ square □ Box □ parallelogram ▱ measuredangle ∠ sphericalangle ∠ complement ∁ setminus ∖
    subsetneq ⊊ subsetneqq ⊊ nsubseteq ⊈ nexists ∄ nmid ∤ top ⊤ iiint ∭ lVert ‖ rVert ‖ Vert ‖ triangleq ≜
    Longrightarrow ⇒ Longleftarrow ⇐ Longleftrightarrow ⇔ longleftrightarrow ↔ nearrow ↗ searrow ↘ lesssim ≲
    langle ⟨ rangle ⟩ lfloor ⌊ rfloor ⌋ lceil ⌈ rceil ⌉ coloneqq ≔ lbrace { rbrace } colon : bmod mod backsim ∽
  `),
]);
/** Signs that stand between two things. */
const BETWEEN = /[←→↔-⇿≈∼∽≃≅≡∝×÷·∗⋆∘±∓≤≥≠≪≫≲≔≜∈∉⊂⊆⊃⊇⊊⊈∪∩∖∧∨⊥∥∣∤<>]|mod/;
const ABOVE_LETTERS = namedSigns('bar \u0304 overline \u0304 hat \u0302 tilde \u0303 dot \u0307 ddot \u0308');
const FUNCTION =
  /^(?:(?:arc)?(?:sin|cos|tan)h?|cot|sec|csc|log|ln|lg|exp|lim|max|min|sup|inf|det|dim|ker|gcd|arg|Pr|Re|Im)$/;
const TEXT = /^(?:text(?:rm|it)?|math(?:rm|it|bb|cal|sf|rel)|operatorname)$/;
/** Empty ones are to be filled in. */
const FRAMES = namedSigns('boxed □ underline ____');
/** What a reaction needs stands above and below its sign. */
const REACTIONS = namedSigns(`
  xrightarrow → xlongrightarrow → xleftarrow ← xleftrightarrow ↔ xrightleftharpoons ⇌ xleftrightharpoons ⇌
  xlongequal =
`);
/** "x =2= y" would be another equation. */
const CONDITION = /^[^=]*(?:\p{Script=Han}|\p{L}{2}|[△Δ°℃])[^=]*$/u;
const MATRICES = namedSigns('pmatrix () bmatrix [] vmatrix ||');
const LETTER = /^\p{L}\p{M}*$/u;
const LETTERLIKE = /^[\p{L}∂∇△∠⊙□▱]$/u;
/** Few fonts have the arrow above a letter. */
const BOLD = /^(?:mathbf|textbf|boldsymbol|vec|overrightarrow)$/;
const GAP = /^[ ,;:]$/;
const SIZES =
  /\\(?:(?:left|right)(?![a-z])\.?|[bB]igg?[lr]?(?![a-z])|(?:displaystyle|limits|rm)(?![a-z]) ?|!)|(?<=\\operatorname)\*/g;
/** Behind a fraction. */
const UNIT = /^(?:(?:\\[ ,;:]|~)\\(?:text|mathrm)|\\text\{ )/;
const WORD = /^\{\\(?:text|mathrm)\{\p{L}+(?:\^\d)?\}(?:\^\d)?\}$/u;
/** Equations below each other. */
const SYSTEM = /^(?:align(?:ed)?|gather(?:ed)?|split|equation|cases)∗?$/;
const BRACED_SYSTEM = /\\\{ ?\\begin\{(?:aligned|array\} ?\{[lcr]*)\}/g;

/**
 * A command takes all its letters, a line break also its spacing as in \\[4pt], and anything else
 * is one character, so \frac12 reads as 1 over 2.
 */
const TOKEN = /\\(?:[a-z]+|\\(?:\[-?[\d.]+ ?(?:pt|em|ex|mm|cm)\])?|[\s\S])|[\s\S]/gi;
const LONGEST = 1000;

/**
 * Small signs come first, with blanks ignored. If there are none, a part behind lim or max goes in
 * brackets, as in lim(x → 0), and other parts keep their mark: x_AB stays bare, x_(A+B) needs
 * brackets. The blank before a following letter or command keeps that from joining the index.
 */
function script(mark: string, part: string, before = '', next = ''): string {
  const small = smallSigns(part.replaceAll(' ', ''), mark === '^' ? 'sup' : 'sub');
  if (small !== null) return small;
  if (/(?:lim|max|min|sup|inf)$/.test(before)) return `(${part}) `;
  const isWhole = (mark === '^' ? /^(?:.|\([^()]*\))$/u : /^(?:\w+|\p{Lo}+|.|\([^()]*\))$/u).test(part);
  return isWhole ? mark + part + (/^[\w\\]/.test(next) ? ' ' : '') : `${mark}(${part})`;
}

/**
 * Escaping comes last because the steps before it look for a bare bracket beside a blank. At the
 * start of a line "- 5" becomes "-5", while ">" captures no sign, so the default backslash goes
 * before it. Four stars are two bold parts that touch.
 */
const tidy = (said: string): string =>
  said
    // A column may end before its sign: "x &= 4".
    .replace(/ ?, (?==)/g, ' ')
    .replace(/ +/g, ' ')
    .replace(/\*{4}/g, '** **')
    .replace(/ ?\u2003[\u2003 ]*/g, '\u2003')
    .replace(/(?<=[([{⟨⌊⌈]|°(?=.[CF]\b)|^)[ \u2003]|[ \u2003](?=[)\]}⟩⌋⌉,.]|$)|, ?(?=[,=])|^\n/gm, '')
    // At the beginning of a line they would make a list or a quote.
    .replace(/^(?:([-+]) |(?=>))/gm, (_, sign = '\\') => sign)
    // In a table, a bar would begin the next cell.
    .replace(/[_|[\]]/g, '\\$&');

/** A formula as text, where all of it can be said like that. Only systems of equations take several lines. */
export function formulaLine(formula: string): string | null {
  if (formula.length > LONGEST) return null;
  // The order counts: SIZES must see the plain star of \operatorname* before stars turn into ∗,
  // the form that SYSTEM expects in align∗.
  const plain = withoutShortChemistry(formula.replace(/\s+/g, ' '))
    .replace(SIZES, '')
    .replace(/\\?\*/g, '∗')
    .replace(/\\(?:wide)?hat ?(?:=|\{=\})/g, ' ≙ ');
  // With \left gone, a brace directly before aligned or array makes it a cases block. Only the
  // start is renamed, which is why \end accepts array and \begin doesn't.
  const tokens = plain.replace(BRACED_SYSTEM, '\\begin{cases}').match(TOKEN) ?? [];
  let at = 0;
  let isKnown = true;
  /** Stands between the columns of a system. */
  let column: string | undefined;

  const next = () => tokens[at] ?? '';
  function upTo(end: string): string {
    let said = '';
    // Stops at the first unknown part, since the result is thrown away then. A missing end makes
    // the formula unknown too.
    while (isKnown && at < tokens.length && next() !== end) said += say(said);
    isKnown &&= next() === end;
    at += 1;
    return said;
  }
  function argument(): string {
    while (next() === ' ') at += 1;
    return withFractions(say(''));
  }
  const part = () => argument().trim();
  /** In square brackets, before the part itself. */
  const option = () => (next() === '[' ? withFractions(upTo(']')).slice(1).trim() : '');
  function say(before: string): string {
    const token = tokens[at++] ?? '';
    if (token === '{') return upTo('}');
    if (token === '^' || token === '_') return script(token, part(), before, next());
    if (token === '&' && column !== undefined) return column;
    if (token.startsWith('\\\\') && column !== undefined) return '\n';
    if (token.startsWith('\\')) return command(token.slice(1), before);
    // Refuses a stray closing brace, an & outside a system, a missing argument (the empty token)
    // and the private marks of fractions, which withFractions could mistake for its own.
    isKnown &&= !/^[}&\ue000-\ue002]?$/.test(token);
    if (token === '~') return ' ';
    return token === '<' ? ' < ' : token;
  }
  function command(name: string, before: string): string {
    if (/^[dtc]?frac$/.test(name)) {
      const above = part();
      const from = at;
      const below = part();
      // Below the line, {\text{mol}} is one word and needs no brackets: m/mol, not m/(mol).
      const isWord = WORD.test(tokens.slice(from, at).join(''));
      return fraction(above, below, isWord, UNIT.test(tokens.slice(at, at + 3).join('')));
    }
    if (name === 'sqrt') {
      const degree = option();
      return root(degree && script('^', degree), part(), before, next());
    }
    if (/^[dt]?binom$/.test(name)) return `${isGlued(before) ? ' ' : ''}C(${part()}, ${part()})`;
    if (name === 'pmod') return ` (mod ${part()})`;
    if (name === 'begin') {
      const kind = part();
      const sides = MATRICES.get(kind);
      if (sides) return matrix(kind, sides);
      isKnown &&= SYSTEM.test(kind);
      // An & becomes a comma between a case and its condition but vanishes in align, where it only
      // marks alignment.
      column = kind === 'cases' ? ', ' : '';
      return '\n';
    }
    if (name === 'end') {
      const kind = part();
      isKnown &&= SYSTEM.test(kind) || kind === 'array';
      return '';
    }
    const sign = REACTIONS.get(name);
    if (sign) {
      const below = option();
      return reaction(sign, [part(), below].filter(Boolean).join(', '));
    }
    if (/^(?:overset|stackrel)$/.test(name)) {
      const needs = part();
      const below = part().replace(/^=+$/, '=');
      isKnown &&= /^[→⇌=]$/.test(below);
      return reaction(below, needs);
    }
    const frame = FRAMES.get(name);
    if (frame) return part() || frame;
    // Not trimmed, as part would do: the blanks inside \text{ if } divide the words around it.
    if (TEXT.test(name)) return argument();
    if (BOLD.test(name)) return part().replace(/^\w+$/, '**$&**');
    if (GAP.test(name)) return ' ';
    if (/^q?quad$/.test(name)) return '\u2003';
    // A fraction gets no blank here, because withFractions puts it in brackets: sin(x/2).
    if (FUNCTION.test(name))
      return (isGlued(before) ? ' ' : '') + name + (/^(?!\\[dtc]?frac)[a-z\d\\]/i.test(next()) ? ' ' : '');
    const above = ABOVE_LETTERS.get(name);
    if (above) {
      const below = part();
      // Over more than a letter, it means something else than over each of them.
      isKnown &&= LETTER.test(below);
      return below + above;
    }
    const said = SIGNS.get(name);
    isKnown &&= said !== undefined;
    // This blank only ends the name of the sign.
    if (said && LETTERLIKE.test(said) && next() === ' ' && /^[\w\\]/.test(tokens[at + 1] ?? '')) at += 1;
    return said && BETWEEN.test(said) ? ` ${said} ` : (said ?? '');
  }
  /** "A —heat→ B", "A =heat= B" */
  function reaction(sign: string, needs: string): string {
    if (!needs) return ` ${sign} `;
    isKnown &&= sign !== '=' || CONDITION.test(needs);
    return sign === '←' ? ` ←${needs}— ` : ` ${sign === '=' ? '=' : '—'}${needs}${sign} `;
  }
  function matrix(kind: string, sides: string): string {
    // The outer separator is put back afterwards, for a matrix within a system. Tabs divide cells
    // and line breaks divide rows until they are joined: "1 & 2 \\ 3 & 4" in pmatrix gives (1, 2;
    // 3, 4). An empty cell makes the formula unknown.
    const outer = column;
    column = '\t';
    const inner = withFractions(upTo('\\end')).replace(/\n *$/, '');
    column = outer;
    const rows = inner.split('\n').map((row) => row.split('\t').map((cell) => cell.trim()));
    isKnown &&= part() === kind && rows.every((cells) => cells.every(Boolean));
    return `${sides[0]}${rows.map((cells) => cells.join(', ')).join('; ')}${sides[1]}`;
  }
  const said = withFractions(upTo(''));
  return isKnown ? tidy(said) : null;
}
