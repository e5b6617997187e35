const SMALL = {
  sup: ['0123456789+-=()abcdefghijklmnoprstuvwxyzNT°′∗,', '⁰¹²³⁴⁵⁶⁷⁸⁹⁺⁻⁼⁽⁾ᵃᵇᶜᵈᵉᶠᵍʰⁱʲᵏˡᵐⁿᵒᵖʳˢᵗᵘᵛʷˣʸᶻᴺᵀ°′∗,'],
  sub: ['0123456789+-=()aehijklmnoprstuvxy,', '₀₁₂₃₄₅₆₇₈₉₊₋₌₍₎ₐₑₕᵢⱼₖₗₘₙₒₚᵣₛₜᵤᵥₓᵧ,'],
} as const;

/** A text in raised or lowered signs, where there is one for each of its own. */
export function smallSigns(text: string, place: 'sup' | 'sub'): string | null {
  const [plain, small] = SMALL[place];
  const signs = Array.from(text, (sign) => small[plain.indexOf(sign)]);
  return signs.includes(undefined) ? null : signs.join('');
}
