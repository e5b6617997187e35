import { copyParser } from '@/render/markdown/markdownParser';
import { readableText } from '@/render/markdown/readableText';
import { withoutChartPlaces } from '@/render/markup/chartMarkers';
import { cleanReplyText, literalMarkdown } from '@/render/markup/cleanReplyText';
import { setCodeAside } from '@/render/markup/codeParts';
import { SetAside, withoutForeignPlaceholders } from '@/render/markup/placeholders';
import { isProductTag, replaceBlocks, type TagBlock } from '@/render/markup/replyMarkup';
import { withoutSourceMarks } from '@/render/markup/sourceMarks';

export type BlockText = (block: TagBlock) => string;

type PlainOptions = {
  blockText: BlockText;
  bullet: string;
  /** Replaces pictures by their alt text instead of removing them. */
  imageNames: boolean;
};

function withoutPlaces(text: string): string {
  if (!text.includes('[图表')) return text;
  const code = new SetAside();
  return code.restore(withoutChartPlaces(setCodeAside(text, code)));
}

/** The message as standard markdown, without the app's own tags. */
export function plainMarkdown(message: string, blockText: BlockText): string {
  const aside = new SetAside();
  const text = replaceBlocks(withoutPlaces(withoutForeignPlaceholders(message)), isProductTag, {
    replace: (block) => {
      const words = blockText(block);
      return words && aside.put(literalMarkdown(words), 'QELCITE');
    },
  });
  return cleanReplyText(text, { aside });
}

/** A message as plain text without markup. Code stays as written. */
export const plainText = (text: string, { blockText, ...options }: PlainOptions): string =>
  readableText(copyParser.parse(plainMarkdown(text, blockText), {}), {
    ...options,
    words: withoutSourceMarks(text),
  }).trim();
