const SCRIPT_CHARACTERS = {
  sup: [
    '0123456789+-=()abcdefghijklmnoprstuvwxyzNT°∘′∗,−',
    '⁰¹²³⁴⁵⁶⁷⁸⁹⁺⁻⁼⁽⁾ᵃᵇᶜᵈᵉᶠᵍʰⁱʲᵏˡᵐⁿᵒᵖʳˢᵗᵘᵛʷˣʸᶻᴺᵀ°°′∗,⁻',
  ],
  sub: ['0123456789+-=()aehijklmnoprstuvxy,./', '₀₁₂₃₄₅₆₇₈₉₊₋₌₍₎ₐₑₕᵢⱼₖₗₘₙₒₚᵣₛₜᵤᵥₓᵧ,./'],
} as const;

/** Writes a text in small raised or lowered characters, or returns null if one of them is missing in Unicode. */
export function toScriptCharacters(text: string, mark: 'sup' | 'sub'): string | null {
  const [plain, scripts] = SCRIPT_CHARACTERS[mark];
  let result = '';
  for (const sign of text) {
    const place = plain.indexOf(sign);
    if (place < 0) return null;
    result += scripts[place];
  }
  return result;
}
