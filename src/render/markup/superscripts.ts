const SUPER_AND_SUBSCRIPTS = {
  sup: [
    '0123456789+-=()abcdefghijklmnoprstuvwxyzNT°∘′∗,−',
    '⁰¹²³⁴⁵⁶⁷⁸⁹⁺⁻⁼⁽⁾ᵃᵇᶜᵈᵉᶠᵍʰⁱʲᵏˡᵐⁿᵒᵖʳˢᵗᵘᵛʷˣʸᶻᴺᵀ°°′∗,⁻',
  ],
  sub: ['0123456789+-=()aehijklmnoprstuvxy,./', '₀₁₂₃₄₅₆₇₈₉₊₋₌₍₎ₐₑₕᵢⱼₖₗₘₙₒₚᵣₛₜᵤᵥₓᵧ,./'],
} as const;

/** Writes a text in small raised or lowered characters, or returns null if one of them is missing in Unicode. */
export function toSuperOrSubscript(text: string, kind: 'sup' | 'sub'): string | null {
  const [plain, scripts] = SUPER_AND_SUBSCRIPTS[kind];
  let result = '';
  for (const sign of text) {
    const index = plain.indexOf(sign);
    if (index < 0) return null;
    result += scripts[index];
  }
  return result;
}
