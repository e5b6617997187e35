/*
 * Picks how the body of a user message is drawn: as imported history, as the text of a routine
 * template, or else as Markdown.
 */
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { ChatMarkdown, type ChatMarkdownProps } from '@/render/ChatMarkdown';
import { ImportedHistoryMessage } from '@/render/message-text/ImportedHistoryMessage';
import { templateMessageParts } from '@/routines/in-chat/chatTemplate';
import { RoutineTemplateText } from '@/routines/in-chat/RoutineTemplateText';

/**
 * The body comes apart from the row, because the caller has already split the quote off the row's
 * text. The color isn't used for imported history.
 */
type UserMessageTextProps = Pick<ChatMarkdownProps, 'selectable' | 'conversationId'> & {
  row: ChatRow;
  body: string;
  color?: string;
};

export function UserMessageText({ row, body, color, selectable, conversationId }: UserMessageTextProps) {
  // Comes first, so that imported text which happens to look like a template isn't taken for one.
  if (row.importedHistory) return <ImportedHistoryMessage content={body} isUser selectable={selectable} />;
  const template = templateMessageParts(body);
  if (template) return <RoutineTemplateText parts={template} color={color} selectable={selectable} />;
  return (
    <ChatMarkdown
      content={body}
      variant="user"
      fg={color}
      messageId={row.id}
      conversationId={conversationId}
      selectable={selectable}
      flushBottom
    />
  );
}
