import { memo, useMemo } from 'react';
import { useAttachmentViewer } from '@/files/useAttachmentViewer';
import { rememberPasswordInMessage } from '@/render/links/linkPasswords';
import { openReplyLink } from '@/render/links/openReplyLink';
import type { ElementStyle } from '@/render/markdown/markdownStyles';
import { typedText } from '@/render/selectable-text/typedText';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { MarkdownBody } from './MarkdownBody';
import type { ElementRules } from './markdownDrawing';
import type { ChipLookup } from './selectionMarkdown';

type PlainMessageTextProps = {
  text: string;
  color?: string;
  linkStyle?: ElementStyle;
  selectable?: boolean;
  /** Returns whether the link was handled. */
  onLinkPress?: (target: string) => boolean;
};

const NO_RULES: ElementRules = {};
const NO_CHIPS: ChipLookup = () => [];

export const PlainMessageText = memo(
  ({ text, color, linkStyle, selectable = true, onLinkPress }: PlainMessageTextProps) => {
    const { colors, fontScale } = useTheme();
    const viewer = useAttachmentViewer();
    const elements = useMemo(() => typedText(text), [text]);
    const styles = useMemo(
      () => ({
        body: { color: color ?? colors.text, fontSize: 16 * fontScale, lineHeight: 25 * fontScale },
        paragraph: { marginTop: 0, marginBottom: 0 },
        link: linkStyle ?? { color: color ?? colors.text, textDecorationLine: 'underline' as const },
      }),
      [color, colors, fontScale, linkStyle],
    );
    return (
      <MarkdownBody
        elements={elements}
        chipsOf={NO_CHIPS}
        styles={styles}
        rules={NO_RULES}
        selectable={selectable}
        onLinkPress={(target) => {
          if (onLinkPress?.(target)) return;
          rememberPasswordInMessage(target, text);
          openReplyLink(target, viewer);
        }}
      />
    );
  },
);
