import type { MarkdownElement } from './markdownElement';

const WIDE =
  '\\u1100-\\u115f\\u2e80-\\ua4cf\\uac00-\\ud7a3\\uf900-\\ufaff\\ufe30-\\ufe4f\\uff00-\\uff60\\uffe0-\\uffe6\\u{1f300}-\\u{10ffff}';
const WIDE_LETTER = new RegExp(`[${WIDE}]`, 'u');
/** A part of text that stays on one line: text breaks at spaces, "-", "/" and between wide characters. */
const UNBROKEN = new RegExp(`[^\\s/${WIDE}-]+[/-]?`, 'gu');

function letterWidth(letter: string): number {
  if (letter === ' ') return 0.3;
  if (WIDE_LETTER.test(letter)) return 1;
  if (/\d/.test(letter)) return 0.57;
  if (/[mw]/i.test(letter)) return 0.9;
  if (/[ijl.,:;'!|]/.test(letter)) return 0.3;
  return /[A-Z]/.test(letter) ? 0.64 : 0.54;
}

/** An estimate, because tables are laid out before texts can be measured. */
export const textWidth = (text: string, fontSize: number): number =>
  Array.from(text).reduce((width, letter) => width + letterWidth(letter), 0) * fontSize;

export const wordWidths = (text: string, fontSize: number): readonly number[] =>
  (text.match(UNBROKEN) ?? []).map((word) => textWidth(word, fontSize));

export function nodeText({ type, content, children }: MarkdownElement): string {
  if (type === 'text' || type === 'code_inline') return content;
  return type === 'softbreak' || type === 'hardbreak' ? ' ' : children.map(nodeText).join('');
}
