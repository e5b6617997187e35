import type { OpenChat } from '@/chat/openChat';
import { isNewChat } from '@/chat/state/chatIdentity';
import type { Rows } from '@/chat/state/rowChanges';
import { mountedItems } from '@/chat/transcript/mountedItems';
import { placedSteps } from '@/chat/transcript/placedSteps';
import type { ChatRow } from '@/conversations/transcript/chatRow';
import { combineUnsubscribes } from '@/lib/combineUnsubscribes';
import { memoize } from '@/lib/memoize';
import { leftOutCardsOf } from '@/render/cards/leftOutSteps';
import { lacksDetails } from '@/render/steps/labels/stepGroupSummary';
import { isLeftOut } from '@/render/steps/rows/toolInput';
import { nestToolRows } from '@/render/steps/rows/toolRowGroups';
import { loadMessageDetails, mayRequestDetails } from './messageDetails';

const MAX_REQUESTS = 3;

const isIncomplete = memoize((row: ChatRow): boolean => {
  if (row.role !== 'assistant' || !row.persisted || !row.tools) return false;
  const { rows, groups } = placedSteps(row, false);
  const stepLists = groups.length ? groups.map(({ tools }) => tools) : [rows];
  return (
    leftOutCardsOf(row.tools).length > 0 || stepLists.some((steps) => lacksDetails(nestToolRows(steps).top))
  );
});

const hasCutSteps = ({ persisted, tools = [] }: ChatRow) =>
  persisted === true && tools.some((step) => isLeftOut(step, 'output'));

/** Includes the row above the list: the first message in the list may answer a question there. */
function listedRows(chat: OpenChat): Rows {
  const [first] = mountedItems(chat);
  const rows = chat.chatRows.get();
  const start = rows.findIndex(({ id }) => id === (first?.segmentOf ?? first?.id));
  return rows.slice(Math.max(0, start - 1));
}

/** Loads what the history leaves out of replies, for those that are on screen. */
export function completeReplies(chat: OpenChat): (() => void) | undefined {
  if (isNewChat(chat)) return undefined;
  const loadMissingDetails = () => {
    const rows = listedRows(chat);
    // Any step of the newest reply may be waiting for the user.
    const needsDetails = (row: ChatRow) => isIncomplete(row) || (row === rows.at(-1) && hasCutSteps(row));
    const incomplete = rows.filter((row) => needsDetails(row) && mayRequestDetails(chat, row.id));
    const freeRequests = Math.max(0, MAX_REQUESTS - chat.detailsLoading.get().size);
    for (const { id } of incomplete.reverse().slice(0, freeRequests)) void loadMessageDetails(chat, id);
  };
  const stop = combineUnsubscribes(
    ...[chat.chatRows, chat.windowRows, chat.detailsLoading].map((store) =>
      store.subscribe(loadMissingDetails),
    ),
  );
  loadMissingDetails();
  return stop;
}
