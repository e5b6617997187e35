import type { ThemeColors } from '@/ui/theme/palettes';
import { CodeBlock } from './code/CodeBlock';
import { PlainCode } from './code/PlainCode';
import type { ElementRules } from './markdown/markdownDrawing';
import { MarkdownImage } from './media/MarkdownImage';
import { MarkdownVideo } from './media/MarkdownVideo';
import { hasVideoMarker } from './media/mediaIdentity';

type Reply = { colors: ThemeColors; fg?: string; compact: boolean; messageId?: string };

const image =
  (messageId?: string): ElementRules[string] =>
  ({ attributes: { src = '', alt } }) =>
    hasVideoMarker(src) ? (
      <MarkdownVideo src={src} />
    ) : (
      <MarkdownImage src={src} alt={alt} messageId={messageId} />
    );

/** What replies draw in their own way. */
export function replyElementRules({ colors, fg, compact, messageId }: Reply): ElementRules {
  if (compact) {
    const code: ElementRules[string] = ({ content }) => (
      <PlainCode code={content} fg={fg ?? colors.textDim} />
    );
    return { fence: code, code_block: code, image: image(messageId) };
  }
  return {
    fence: ({ content, attributes }) => <CodeBlock code={content} lang={attributes.language} />,
    code_block: ({ content }) => <CodeBlock code={content} />,
    image: image(messageId),
  };
}
