import { marksParser } from '@/render/markdown/markdownParser';
import { escapeMarkdown, escapeMultiplicationSigns, withoutFormulas } from '@/render/markup/cleanReplyText';
import { protectCode } from '@/render/markup/codeParts';
import { ProtectedParts, withoutForeignPlaceholders } from '@/render/markup/placeholders';

const CODE_SPAN = /^(`+) ?([^`\n]+?) ?\1$/;

/**
 * The assistant's text for places that don't render markdown: formulas become plain text, and marks for bold
 * text and code are removed. No word is removed, because the user may have to approve the text.
 */
export function plainWords(written: string): string {
  if (!/[$\\*_`]/.test(written)) return written;
  const protectedParts = new ProtectedParts();
  const prose = protectCode(withoutForeignPlaceholders(written), protectedParts, (code) =>
    escapeMarkdown(code.replace(CODE_SPAN, '$2')),
  );
  const text = protectedParts.restore(withoutFormulas(escapeMultiplicationSigns(prose), protectedParts));
  return marksParser
    .parseInline(text, {})
    .flatMap(({ children }) => children ?? [])
    .map(({ type, content }) => (type === 'hardbreak' ? '\n' : content))
    .join('');
}
