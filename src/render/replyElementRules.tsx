import type { ThemeColors } from '@/ui/theme/palettes';
import { CodeBlock } from './code/CodeBlock';
import { PlainCode } from './code/PlainCode';
import type { ElementRules } from './markdown/markdownDrawing';

type Reply = { colors: ThemeColors; fg?: string; compact: boolean };

/** What replies draw in their own way. */
export function replyElementRules({ colors, fg, compact }: Reply): ElementRules {
  if (compact) {
    const code: ElementRules[string] = ({ content }) => (
      <PlainCode code={content} fg={fg ?? colors.textDim} />
    );
    return { fence: code, code_block: code };
  }
  return {
    fence: ({ content, attributes }) => <CodeBlock code={content} lang={attributes.language} />,
    code_block: ({ content }) => <CodeBlock code={content} />,
  };
}
