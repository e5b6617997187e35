import { api } from '@/api/api';
import { readUntilThere } from '@/cache/failedReads';
import type { OpenChat } from '@/chat/openChat';
import { stillShown } from '@/chat/opening/chatIdentity';
import { changeRow } from '@/chat/transcript/rowChanges';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { historyTools, type ToolRow } from '@/conversations/transcript/toolRows';
import { memoize } from '@/lib/memoize';

/** One answer in this time: what the server doesn't have isn't asked for again and again. */
const ASK_AGAIN_MS = 15_000;

const withoutGapMarks = ({ detailsDeferred: _, detailsOmitted: __, ...tool }: ToolRow): ToolRow => tool;

/** A row with its steps and thoughts in full, also after the history was read again. */
const detailed = (tools: readonly ToolRow[] | undefined, thinking: string | null | undefined) =>
  memoize(
    (row: ChatRow): ChatRow => ({
      ...row,
      tools: tools?.length ? tools : row.tools?.map(withoutGapMarks),
      thinking: thinking || row.thinking,
      thinkingTruncated: false,
    }),
  );

/** By reply: what puts the fetched details into its row, and when they were asked for last. */
const detailsOf = memoize((_: OpenChat) => ({
  forms: new Map<string, (row: ChatRow) => ChatRow>(),
  askedAt: new Map<string, number>(),
}));

export const withDetails = (chat: OpenChat, row: ChatRow): ChatRow =>
  detailsOf(chat).forms.get(row.id)?.(row) ?? row;

function setLoading(chat: OpenChat, id: string, loading: boolean) {
  const ids = new Set(chat.detailsLoading.get());
  if (loading) ids.add(id);
  else ids.delete(id);
  chat.detailsLoading.set(ids);
}

/** Fetches what the history left out of a reply: long results of steps, and the whole thinking. */
export async function loadMessageDetails(chat: OpenChat, id: string) {
  const { forms, askedAt } = detailsOf(chat);
  if (chat.detailsLoading.get().has(id) || Date.now() - (askedAt.get(id) ?? 0) < ASK_AGAIN_MS) return;
  const isShown = stillShown(chat);
  setLoading(chat, id, true);
  try {
    const conversationId = chat.conversationId.get();
    const answer = await readUntilThere(() => api.getMessageDetails(conversationId, id), isShown);
    if (!isShown()) return;
    const apply = detailed(historyTools(answer.tool_results), answer.thinking_summary);
    forms.set(id, apply);
    changeRow(chat, id, apply);
  } catch {
    // The steps say that there is more; opening them later asks again.
  } finally {
    if (isShown()) {
      askedAt.set(id, Date.now());
      setLoading(chat, id, false);
    }
  }
}
