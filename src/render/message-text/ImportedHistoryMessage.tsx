import { memo } from 'react';
import { parseUrl } from '@/lib/parseUrl';
import { openPlatformUrl } from '@/render/links/openPlatformUrl';
import { newParser } from '@/render/markdown/markdownParser';
import { buildStyles } from '@/render/markdown/markdownStyles';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { MessageMarkdown } from './MessageMarkdown';
import type { ElementRules } from './markdownDrawing';
import { PlainMessageText } from './PlainMessageText';

const parser = newParser();

function PictureName({ name }: { name: string }) {
  const { font } = useTheme();
  return <Text style={font.body}>{name}</Text>;
}

/** Pictures aren't loaded, because the other service would learn who looks at them. */
const RULES: ElementRules = { image: ({ attributes: { alt } }) => <PictureName name={alt || '[Image]'} /> };

const LINK_PROTOCOLS = ['https:', 'http:', 'mailto:'];

function openLink(link: string) {
  const target = parseUrl(link);
  if (target && LINK_PROTOCOLS.includes(target.protocol)) void openPlatformUrl(target.href);
}

type ImportedHistoryMessageProps = { content: string; isUser?: boolean; selectable?: boolean };

/** A message imported from another assistant: product tags in it are plain text. */
export const ImportedHistoryMessage = memo(
  ({ content, isUser = false, selectable = false }: ImportedHistoryMessageProps) => {
    const { colors, fontScale } = useTheme();
    if (isUser) return <PlainMessageText text={content} selectable={selectable} />;
    return (
      <MessageMarkdown
        markdownit={parser}
        style={buildStyles({ variant: 'assistant', colors, fontScale, flushBottom: true })}
        rules={RULES}
        selectable={selectable}
        onLinkPress={openLink}
      >
        {content}
      </MessageMarkdown>
    );
  },
);
