import { queryClient } from '@/cache/queryClient';
import { rereadHistory } from '@/chat/history/historyPages';
import type { OpenChat } from '@/chat/openChat';
import { releasePin } from '@/chat/scrolling/rowPin';
import { isNewChat } from '@/chat/state/chatIdentity';
import { setUsed } from '@/chat/state/conversationState';
import { setVoiceRows } from '@/chat/state/transcriptState';
import { changeSpoken, spokenIn, subscribeSpoken } from '@/conversations/calls/spokenRows';
import { subscribeVoiceCall } from '@/voice/call/session/sharedCall';
import { callPlace } from './callHere';

const FIRST_READ_MS = 400;
const SAVED_AFTER_MS = 2500;
const READ_AGAIN_MS = 5000;

const lastEnd = (id: string) => Math.max(0, ...spokenIn(id).map(({ endedAt = 0 }) => endedAt));

export function followCall(chat: OpenChat): (() => void) | undefined {
  if (isNewChat(chat)) return undefined;
  const id = chat.conversationId.get();
  const timers = new Set<ReturnType<typeof setTimeout>>();
  const after = (ms: number, step: () => Promise<void>) => {
    timers.add(setTimeout(() => void step(), Math.max(0, ms)));
  };
  let isHere = false;

  const showNothing = () => {
    chat.callCameraOn.set(false);
    chat.callViewFull.set(false);
  };
  let said = 0;
  const show = () => {
    const rows = spokenIn(id);
    if (rows.length) setUsed(chat, true);
    // The list follows the spoken conversation, instead of keeping the last sent message near the top.
    if (rows.length > said) releasePin(chat);
    said = rows.length;
    setVoiceRows(chat, rows);
  };
  /**
   * Removes the text of calls that have ended by now. Their end is noted first, because the timer may fire
   * after a later call.
   */
  const settleAfter = (ms: number) => {
    const endedAt = lastEnd(id);
    const settle = async () => {
      try {
        await rereadHistory(chat, { throwOnError: true });
        changeSpoken(id, (rows) => rows.filter((row) => !row.endedAt || row.endedAt > endedAt));
      } catch {
        if (chat.mounted) after(READ_AGAIN_MS, settle);
      }
    };
    after(ms, settle);
  };
  const look = () => {
    const wasHere = isHere;
    isHere = callPlace(chat) === 'here';
    if (isHere === wasHere) return;
    if (isHere) return after(0, () => rereadHistory(chat));
    showNothing();
    after(FIRST_READ_MS, () => rereadHistory(chat));
    settleAfter(SAVED_AFTER_MS);
    void queryClient.invalidateQueries({ queryKey: ['threads'] });
  };
  const stops = [subscribeSpoken(show), subscribeVoiceCall(look)];
  show();
  look();
  if (lastEnd(id)) settleAfter(lastEnd(id) + SAVED_AFTER_MS - Date.now());
  return () => {
    for (const timer of timers) clearTimeout(timer);
    for (const stop of stops) stop();
    showNothing();
  };
}
