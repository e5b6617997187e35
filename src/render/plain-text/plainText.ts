import { copyParser } from '@/render/markdown/markdownParser';
import { readableText } from '@/render/markdown/readableText';
import { withoutChartPlaces } from '@/render/markup/chartMarkers';
import { cleanReplyText, literalMarkdown } from '@/render/markup/cleanReplyText';
import { setCodeAside } from '@/render/markup/codeParts';
import { SetAside, withoutForeignPlaceholders } from '@/render/markup/placeholders';
import { isProductTag, replaceBlocks, type TagBlock } from '@/render/markup/replyMarkup';
import { withoutSourceMarks } from '@/render/markup/sourceMarks';

/** What stands for a card, in plain words. */
export type BlockText = (block: TagBlock) => string;

type PlainOptions = {
  blockText: BlockText;
  bullet: string;
  /** Whether a picture leaves its name. */
  imageNames: boolean;
};

function withoutPlaces(text: string): string {
  if (!text.includes('[图表')) return text;
  const code = new SetAside();
  return code.restore(withoutChartPlaces(setCodeAside(text, code)));
}

/** A message as markdown that holds nothing of the app's own. */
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

/** The words of a message as people read them, without markup. Code stays as written. */
export const plainText = (text: string, { blockText, ...options }: PlainOptions): string =>
  readableText(copyParser.parse(plainMarkdown(text, blockText), {}), {
    ...options,
    words: withoutSourceMarks(text),
  }).trim();
