import { rereadHistory } from '@/chat/history/historyPages';
import type { OpenChat } from '@/chat/openChat';
import { isNewChat } from '@/chat/state/chatIdentity';
import { isLive } from '@/chat/state/run';
import { getChatActivitySnapshot, subscribeChatActivity } from '@/conversations/activity/activityStore';
import { combineUnsubscribes } from '@/lib/combineUnsubscribes';
import { onAppReturn } from '@/platform/system/appLeft';
import { resumeLiveReply } from './resumeLiveReply';

const FIRST_PAUSE_MS = 6000;
const LONGEST_PAUSE_MS = 60_000;

/** Asks the server for replies and messages while the account's event stream is disconnected. */
function pollWhileFeedIsDown(chat: OpenChat): () => void {
  let timer: ReturnType<typeof setTimeout> | null = null;
  const poll = (pauseMs: number) => {
    resumeLiveReply(chat, { periodic: true });
    if (!isLive(chat)) void rereadHistory(chat);
    timer = setTimeout(() => poll(Math.min(LONGEST_PAUSE_MS, 2 * pauseMs)), pauseMs);
  };
  const stop = () => {
    if (timer) clearTimeout(timer);
    timer = null;
  };
  const onConnectionChange = () => {
    const isDown = getChatActivitySnapshot().connection !== 'connected';
    if (isDown) timer ??= setTimeout(() => poll(FIRST_PAUSE_MS), FIRST_PAUSE_MS);
    else if (timer) {
      stop();
      if (!isLive(chat)) void rereadHistory(chat);
    }
  };
  onConnectionChange();
  const unsubscribe = subscribeChatActivity(onConnectionChange);
  return () => {
    unsubscribe();
    stop();
  };
}

/** Finds replies that were requested elsewhere, in case the account's event stream doesn't report them. */
export function watchForReplies(chat: OpenChat): (() => void) | undefined {
  if (isNewChat(chat)) return undefined;
  resumeLiveReply(chat, { force: true });

  return combineUnsubscribes(
    pollWhileFeedIsDown(chat),
    onAppReturn(() => resumeLiveReply(chat, { periodic: true })),
  );
}
