/**
 * Characters from Unicode's private use area mark the positions of cards, steps and code while a reply is
 * prepared. They are removed from outside texts, which could otherwise place cards themselves.
 */
const PLACEHOLDER_CHARACTERS = /[\uE120\uE121\uE130\uE131]/g;
const CARD_OR_STEP = /\uE120QELPLATFORM(\d+)\uE121|\uE122QELSTEP(\d+)\uE123/g;
const PROTECTED_PART = /\uE130(?:QELCITE|QELCODE)(\d+)\uE131/g;

export const withoutForeignPlaceholders = (text: string) => text.replace(PLACEHOLDER_CHARACTERS, '');

/** Replaces the character instead of removing it, because steps are placed by their offset in the text. */
export const withoutForeignSteps = (text: string) => text.replace(/\uE122/g, ' ');

export const platformPlaceholder = (index: number) => `\n\uE120QELPLATFORM${index}\uE121\n`;
export const stepPlaceholder = (index: number) => `\n\n\uE122QELSTEP${index}\uE123\n\n`;

type PlacedPiece =
  { kind: 'text'; value: string } | { kind: 'platform'; index: number } | { kind: 'step'; index: number };

export function splitAtPlaceholders(text: string): PlacedPiece[] {
  if (!text.includes('\uE120') && !text.includes('\uE122'))
    return text ? [{ kind: 'text', value: text }] : [];
  const pieces: PlacedPiece[] = [];
  let from = 0;
  for (const match of text.matchAll(CARD_OR_STEP)) {
    if (match.index > from) pieces.push({ kind: 'text', value: text.slice(from, match.index) });
    pieces.push(
      match[1] === undefined
        ? { kind: 'step', index: Number(match[2]) }
        : { kind: 'platform', index: Number(match[1]) },
    );
    from = match.index + match[0].length;
  }
  if (from < text.length) pieces.push({ kind: 'text', value: text.slice(from) });
  return pieces;
}

/** Replaces parts of a text by placeholders, so that they stay as they are while the rest is changed. */
export class ProtectedParts {
  private readonly pieces: string[] = [];

  put(piece: string, name: 'QELCITE' | 'QELCODE'): string {
    this.pieces.push(piece);
    return `\uE130${name}${this.pieces.length - 1}\uE131`;
  }

  restore(text: string): string {
    if (!this.pieces.length) return text;
    return text.replace(PROTECTED_PART, (_, index: string) => this.pieces[Number(index)] ?? '');
  }
}
