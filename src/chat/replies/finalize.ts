import { queryClient } from '@/cache/queryClient';
import type { OpenChat } from '@/chat/openChat';
import { isEmptyReplyPlaceholder, settleAssistantBubble } from '@/chat/state/replyRows';
import { changeRow, changeRows } from '@/chat/state/rowChanges';
import { endRun } from '@/chat/state/run';
import { getChatActivitySnapshot } from '@/conversations/activity/activityStore';
import { isRunningReply } from '@/conversations/transcript/rowRules';
import type { ReplyFailure } from './replyErrors';

/** Marks a reply as failed. What there is of it stays. */
export function appendError(chat: OpenChat, rowId: string, { errorKind, errorMessage }: ReplyFailure) {
  changeRow(chat, rowId, (row) => ({
    ...settleAssistantBubble(row),
    errored: true,
    errorKind,
    errorMessage,
  }));
}

/** The turn is over on this screen. */
export function finalize(chat: OpenChat, rowId: string) {
  changeRows(chat, (rows) => {
    const isLeftOver = (row: (typeof rows)[number]) =>
      row.id !== rowId && isRunningReply(row) && isEmptyReplyPlaceholder(row);
    const kept = rows.some(isLeftOver) ? rows.filter((row) => !isLeftOver(row)) : rows;
    return kept.some((row) => row.id === rowId && settleAssistantBubble(row) !== row)
      ? kept.map((row) => (row.id === rowId ? settleAssistantBubble(row) : row))
      : kept;
  });
  endRun(chat);
  afterTurnRefresh(chat);
}

/** Lists that show the turn are read again. The account's feed brings the saved messages, if it can. */
function afterTurnRefresh(chat: OpenChat) {
  void queryClient.invalidateQueries({
    queryKey: ['messages', chat.conversationId.get()],
    refetchType: getChatActivitySnapshot().connection === 'connected' ? 'none' : 'active',
  });
  void queryClient.invalidateQueries({ queryKey: ['threads'] });
}
