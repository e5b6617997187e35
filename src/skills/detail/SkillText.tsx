import { useAttachmentViewer } from '@/files/useAttachmentViewer';
import { showHidden } from '@/lib/hiddenCharacters';
import { openReplyLink } from '@/render/links/openReplyLink';
import { messageParser } from '@/render/markdown/markdownParser';
import { buildStyles } from '@/render/markdown/markdownStyles';
import { MessageMarkdown } from '@/render/message-text/MessageMarkdown';
import { replyElementRules } from '@/render/replyElementRules';
import type { HandleLink } from '@/render/useReplyLinks';
import { useTheme } from '@/ui/theme/ThemeProvider';

const RULES = replyElementRules({ compact: true });

export function SkillText({ text, onLinkPress }: { text: string; onLinkPress: HandleLink }) {
  const { colors, fontScale } = useTheme();
  const viewer = useAttachmentViewer();
  return (
    <MessageMarkdown
      markdownit={messageParser}
      style={buildStyles({ variant: 'assistant', colors, compact: true, flushBottom: true, fontScale })}
      rules={RULES}
      selectable
      onLinkPress={(link) => onLinkPress(link) || openReplyLink(link, viewer)}
    >
      {showHidden(text)}
    </MessageMarkdown>
  );
}
