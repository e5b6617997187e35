const SMALL = {
  sup: [
    '0123456789+-=()abcdefghijklmnoprstuvwxyzNT°∘′∗,−',
    '⁰¹²³⁴⁵⁶⁷⁸⁹⁺⁻⁼⁽⁾ᵃᵇᶜᵈᵉᶠᵍʰⁱʲᵏˡᵐⁿᵒᵖʳˢᵗᵘᵛʷˣʸᶻᴺᵀ°°′∗,⁻',
  ],
  sub: ['0123456789+-=()aehijklmnoprstuvxy,./', '₀₁₂₃₄₅₆₇₈₉₊₋₌₍₎ₐₑₕᵢⱼₖₗₘₙₒₚᵣₛₜᵤᵥₓᵧ,./'],
} as const;

export function toScriptCharacters(text: string, mark: 'sup' | 'sub'): string | null {
  const [plain, small] = SMALL[mark];
  let result = '';
  for (const sign of text) {
    const place = plain.indexOf(sign);
    if (place < 0) return null;
    result += small[place];
  }
  return result;
}
