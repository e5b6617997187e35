/*
 * Draws one row of the transcript. The outer component adds the error guard and the key for text
 * selection; the inner one then chooses between a notice, a user message and a reply. While
 * messages are selected the body is wrapped to be picked, and a question under edit is replaced by
 * its editor.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { BotAuthor } from '@/api/records/bot';
import { selectionKey } from '@/chat/draft/selectionQuote';
import { useSelecting } from '@/chat/menus/selectedMessages';
import { AssistantRow } from '@/chat/screen/reply/AssistantRow';
import { useChat } from '@/chat/state/ChatContext';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { MessageTextSelectionRowContext } from '@/render/selectable-text/textSelectionContext';
import { BotNotice } from '@/skills/bots/BotMessages';
import { radius, space } from '@/ui/theme/scales';
import { EditedMessage } from './PromptEditor';
import { RowGuard } from './RowGuard';
import { RowTime } from './RowTime';
import { SelectionRow } from './SelectionRow';
import { UserRow } from './UserRow';

/**
 * Memoized by the identity of the row, so a changed row has to come as a new object. What the
 * parts subscribe to in the chat still updates them.
 */
export const TranscriptRow = memo(({ row }: { row: ChatRow }) => (
  <RowGuard isSaved={row.persisted === true}>
    <MessageTextSelectionRowContext value={selectionKey(row)}>
      <RowContent row={row} />
    </MessageTextSelectionRowContext>
  </RowGuard>
));

/**
 * One shared array, because a new [] in the selector would be a different value at each read.
 */
const NO_BOTS: readonly BotAuthor[] = [];

function RowContent({ row }: { row: ChatRow }) {
  const chat = useChat();
  const selecting = useSelecting(chat);
  // Null for all rows but the edited one, so the start of an edit doesn't change this value for
  // the others.
  const edited = chat.editTarget.use((target) => (target?.questionId === row.id ? target : null));
  const isHighlighted = chat.focusRingRowId.use((id) => id === row.id);
  const bots = chat.record.use((record) => record?.bots ?? NO_BOTS);
  // A notice stands alone: it gets no time, highlight or checkbox.
  if (row.metadata?.notice) return <BotNotice notice={row.metadata.notice} bots={bots} />;
  const body = row.role === 'user' ? <UserRow row={row} /> : <AssistantRow row={row} />;
  const message = selecting ? <SelectionRow row={row}>{body}</SelectionRow> : body;
  // The editor wins over selection: an edited row shows it even while others can be picked.
  return (
    <View style={isHighlighted && styles.highlighted}>
      <RowTime row={row} />
      {edited ? <EditedMessage target={edited} /> : message}
    </View>
  );
}

/**
 * The negative margin cancels the padding, so the content stays in place when the highlight comes
 * and goes.
 */
const styles = StyleSheet.create({
  highlighted: {
    margin: -space.sm,
    padding: space.sm,
    borderRadius: radius.xl,
    backgroundColor: 'rgba(255,226,122,0.3)',
  },
});
