import { MarkdownVideo } from './cards/video/MarkdownVideo';
import { CodeBlock } from './code/CodeBlock';
import { PlainCode } from './code/PlainCode';
import { MarkdownImage } from './media/MarkdownImage';
import { hasVideoMarker } from './media/mediaIdentity';
import type { ElementRule, ElementRules } from './message-text/markdownDrawing';

type Reply = { compact: boolean; fg?: string; messageId?: string; conversationId?: string | null };

export function replyElementRules({ compact, fg, messageId, conversationId }: Reply): ElementRules {
  const image: ElementRule = ({ attributes: { src = '', alt } }) =>
    hasVideoMarker(src) ? (
      <MarkdownVideo src={src} alt={alt} messageId={messageId} />
    ) : (
      <MarkdownImage src={src} alt={alt} messageId={messageId} />
    );
  const code: ElementRule = ({ content, attributes: { language } }) =>
    compact ? (
      <PlainCode code={content} fg={fg} />
    ) : (
      <CodeBlock code={content} lang={language} conversationId={conversationId} />
    );
  return { image, fence: code, code_block: code };
}
