import { copyParser } from '@/render/markdown/markdownParser';
import { readableText } from '@/render/markdown/readableText';
import { withoutChartComments, withoutChartReferences } from '@/render/markup/chartMarkers';
import { cleanReplyText, escapeMarkdown } from '@/render/markup/cleanReplyText';
import { protectCode } from '@/render/markup/codeParts';
import { ProtectedParts, withoutForeignPlaceholders } from '@/render/markup/placeholders';
import { isProductTag, replaceBlocks, type TagBlock } from '@/render/markup/replyMarkup';
import { sourceMarkRemover } from '@/render/markup/sourceMarks';

type BlockText = (block: TagBlock) => string;

type PlainOptions = {
  /** The text that stands for a card. */
  blockText: BlockText;
  bullet: string;
  withImageNames: boolean;
};

function withoutChartReferencesInProse(text: string): string {
  if (!text.includes('[图表')) return text;
  const code = new ProtectedParts();
  return code.restore(withoutChartReferences(protectCode(text, code)));
}

/** The markdown of a reply without product tags: `blockText` says what stands in the place of each. */
export function plainMarkdown(message: string, blockText: BlockText): string {
  const protectedParts = new ProtectedParts();
  const text = replaceBlocks(
    withoutChartComments(withoutChartReferencesInProse(withoutForeignPlaceholders(message))),
    isProductTag,
    {
      replace: (block) => {
        const words = blockText(block);
        return words && protectedParts.put(escapeMarkdown(words), 'QELCITE');
      },
    },
  );
  return cleanReplyText(text, { protectedParts });
}

export const plainText = (text: string, { blockText, ...options }: PlainOptions): string =>
  readableText(copyParser.parse(plainMarkdown(text, blockText), {}), {
    ...options,
    changeText: sourceMarkRemover(text),
  }).trim();
