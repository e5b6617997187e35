import { rereadHistory } from '@/chat/history/historyPages';
import type { OpenChat } from '@/chat/openChat';
import { isNewChat } from '@/chat/state/chatIdentity';
import { isLive } from '@/chat/state/run';
import { getChatActivitySnapshot, subscribeChatActivity } from '@/conversations/activity/activityStore';
import { combineUnsubscribes } from '@/lib/combineUnsubscribes';
import { onAppReturn } from '@/platform/system/appLeft';
import { resumeLiveReply } from './resumeLiveReply';

const FIRST_GAP_MS = 6000;
const LONGEST_GAP_MS = 60_000;

function askWhileFeedIsDown(chat: OpenChat): () => void {
  let timer: ReturnType<typeof setTimeout> | null = null;
  const ask = (gap: number) => {
    resumeLiveReply(chat, { periodic: true });
    if (!isLive(chat)) void rereadHistory(chat);
    timer = setTimeout(() => ask(Math.min(LONGEST_GAP_MS, 2 * gap)), gap);
  };
  const stop = () => {
    if (timer) clearTimeout(timer);
    timer = null;
  };
  const look = () => {
    const isDown = getChatActivitySnapshot().connection !== 'connected';
    if (isDown) timer ??= setTimeout(() => ask(FIRST_GAP_MS), FIRST_GAP_MS);
    else if (timer) {
      stop();
      if (!isLive(chat)) void rereadHistory(chat);
    }
  };
  look();
  const unsubscribe = subscribeChatActivity(look);
  return () => {
    unsubscribe();
    stop();
  };
}

export function watchForReplies(chat: OpenChat): (() => void) | undefined {
  if (isNewChat(chat)) return undefined;
  resumeLiveReply(chat, { force: true });

  return combineUnsubscribes(
    askWhileFeedIsDown(chat),
    onAppReturn(() => resumeLiveReply(chat, { periodic: true })),
  );
}
