import { copyParser } from '@/render/markdown/markdownParser';
import { readableText } from '@/render/markdown/readableText';
import { withoutChartReferences } from '@/render/markup/chartMarkers';
import { cleanReplyText, escapeMarkdown } from '@/render/markup/cleanReplyText';
import { setCodeAside } from '@/render/markup/codeParts';
import { SetAside, withoutForeignPlaceholders } from '@/render/markup/placeholders';
import { isProductTag, replaceBlocks, type TagBlock } from '@/render/markup/replyMarkup';
import { withoutSourceMarks } from '@/render/markup/sourceMarks';

type BlockText = (block: TagBlock) => string;

type PlainOptions = {
  blockText: BlockText;
  bullet: string;
  imageNames: boolean;
};

function withoutChartReferencesInProse(text: string): string {
  if (!text.includes('[图表')) return text;
  const code = new SetAside();
  return code.restore(withoutChartReferences(setCodeAside(text, code)));
}

export function plainMarkdown(message: string, blockText: BlockText): string {
  const aside = new SetAside();
  const text = replaceBlocks(
    withoutChartReferencesInProse(withoutForeignPlaceholders(message)),
    isProductTag,
    {
      replace: (block) => {
        const words = blockText(block);
        return words && aside.put(escapeMarkdown(words), 'QELCITE');
      },
    },
  );
  return cleanReplyText(text, { aside });
}

export const plainText = (text: string, { blockText, ...options }: PlainOptions): string =>
  readableText(copyParser.parse(plainMarkdown(text, blockText), {}), {
    ...options,
    words: withoutSourceMarks(text),
  }).trim();
