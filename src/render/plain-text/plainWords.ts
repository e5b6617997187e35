import { marksParser } from '@/render/markdown/markdownParser';
import { literalMarkdown, productsAsWritten, withoutFormulas } from '@/render/markup/cleanReplyText';
import { setCodeAside } from '@/render/markup/codeParts';
import { SetAside, withoutForeignPlaceholders } from '@/render/markup/placeholders';

const CODE = /^(`+) ?([^`\n]+?) ?\1$/;

/**
 * What the assistant says where no markdown is drawn: formulas read as text, and the marks of bold words and code are
 * gone. Every word stays, also an address or a tag: people may agree to it.
 */
export function plainWords(written: string): string {
  if (!/[$\\*_`]/.test(written)) return written;
  const aside = new SetAside();
  const prose = setCodeAside(withoutForeignPlaceholders(written), aside, (code) =>
    literalMarkdown(code.replace(CODE, '$2')),
  );
  const text = aside.restore(withoutFormulas(productsAsWritten(prose), aside));
  return marksParser
    .parseInline(text, {})
    .flatMap(({ children }) => children ?? [])
    .map(({ type, content }) => (type === 'hardbreak' ? '\n' : content))
    .join('');
}
