import { queryClient } from '@/cache/queryClient';
import { rereadHistory } from '@/chat/history/historyPages';
import type { OpenChat } from '@/chat/openChat';
import { releasePin } from '@/chat/scrolling/rowPin';
import { isNewChat } from '@/chat/state/chatIdentity';
import { setUsed } from '@/chat/state/conversationState';
import { setVoiceRows } from '@/chat/state/transcriptState';
import { changeSpoken, spokenIn, subscribeSpoken } from '@/conversations/calls/spokenRows';
import { subscribeVoiceCall } from '@/voice/call/session/sharedCall';
import { callPlace } from './callPlace';

const FIRST_READ_MS = 400;
const SAVED_WITHIN_MS = 2500;
const RETRY_AFTER_MS = 5000;

const lastEnd = (id: string) => Math.max(0, ...spokenIn(id).map(({ endedAt = 0 }) => endedAt));

/** Shows what is said in a call of this chat, until the server has saved it. */
export function followCall(chat: OpenChat): (() => void) | undefined {
  if (isNewChat(chat)) return undefined;
  const id = chat.conversationId.get();
  const timers = new Set<ReturnType<typeof setTimeout>>();
  const runAfter = (ms: number, step: () => Promise<void>) => {
    timers.add(setTimeout(() => void step(), Math.max(0, ms)));
  };
  let isHere = false;

  const closeCallViews = () => {
    chat.callCameraOn.set(false);
    chat.callViewFull.set(false);
  };
  let rowCount = 0;
  const showSpokenRows = () => {
    const rows = spokenIn(id);
    if (rows.length) setUsed(chat, true);
    // The list follows the spoken conversation, instead of keeping the last sent message near the top.
    if (rows.length > rowCount) releasePin(chat);
    rowCount = rows.length;
    setVoiceRows(chat, rows);
  };
  /**
   * Removes the text of calls that have ended by now. Their end is noted first, because the timer may fire
   * after a later call.
   */
  const removeSavedAfter = (ms: number) => {
    const endedAt = lastEnd(id);
    const removeSaved = async () => {
      try {
        await rereadHistory(chat, { throwOnError: true });
        changeSpoken(id, (rows) => rows.filter((row) => !row.endedAt || row.endedAt > endedAt));
      } catch {
        if (chat.mounted) runAfter(RETRY_AFTER_MS, removeSaved);
      }
    };
    runAfter(ms, removeSaved);
  };
  const onCallChange = () => {
    const wasHere = isHere;
    isHere = callPlace(chat) === 'here';
    if (isHere === wasHere) return;
    if (isHere) return runAfter(0, () => rereadHistory(chat));
    closeCallViews();
    runAfter(FIRST_READ_MS, () => rereadHistory(chat));
    removeSavedAfter(SAVED_WITHIN_MS);
    void queryClient.invalidateQueries({ queryKey: ['threads'] });
  };
  const stops = [subscribeSpoken(showSpokenRows), subscribeVoiceCall(onCallChange)];
  showSpokenRows();
  onCallChange();
  if (lastEnd(id)) removeSavedAfter(lastEnd(id) + SAVED_WITHIN_MS - Date.now());
  return () => {
    for (const timer of timers) clearTimeout(timer);
    for (const stop of stops) stop();
    closeCallViews();
  };
}
