import { hasDraft } from '@/chat/draft/draft';
import { isUploading } from '@/chat/draft/stagedUploads';
import type { OpenChat } from '@/chat/openChat';
import { isNewChat } from '@/chat/state/chatIdentity';
import { isProcessing } from '@/chat/state/processingFiles';
import { cancelSendWait } from '@/chat/state/sendingState';
import { memoize } from '@/lib/memoize';
import { createTimers } from '@/lib/timers';
import { isOutOfReach, readyToSend } from './readyToSend';
import { send } from './send';

/** Who goes on typing while a message waits wants all of it to go out, not the words up to that moment. */
const TYPING_REST_MS = 1500;
/** Android may end the screen that a picker answers to: then it never does. */
const LONGEST_ARRIVAL_MS = 60_000;
const typingIn = memoize((chat: OpenChat) => ({ text: chat.draft.get().text, restsAt: 0 }));

/** How long somebody has to type nothing yet. */
function typingRest(chat: OpenChat): number {
  const typing = typingIn(chat);
  const { text } = chat.draft.get();
  if (text !== typing.text) Object.assign(typing, { text, restsAt: Date.now() + TYPING_REST_MS });
  return typing.restsAt - Date.now();
}

/** A wait ends with the message on its way, or with the reason why it can't be: then the composer keeps it. */
export function sendOnceReady(chat: OpenChat): () => void {
  const { sendWaitsFor } = chat;
  const timers = createTimers<'typing' | 'arrival'>();
  const look = () => {
    const awaited = sendWaitsFor.get();
    if (!awaited) return;
    const rest = typingRest(chat);
    const isUnreadable = !isNewChat(chat) && chat.historyQuery.get().error && !isOutOfReach(chat);
    const isHopeless = chat.createFailed.get() || isUnreadable;
    if ((awaited === 'chat' && isHopeless) || !hasDraft(chat)) return cancelSendWait(chat);
    const isThere = readyToSend(chat) && !(awaited === 'uploads' && isUploading(chat));
    if (!(isThere || isOutOfReach(chat)) || isProcessing(chat) || chat.arrivingFiles.get() > 0) return;
    if (rest > 0) return timers.after('typing', rest, look);
    cancelSendWait(chat);
    void send(chat);
  };
  const startOver = () => {
    Object.assign(typingIn(chat), { text: chat.draft.get().text, restsAt: 0 });
    timers.stop('arrival');
    if (sendWaitsFor.get()) timers.after('arrival', LONGEST_ARRIVAL_MS, () => chat.arrivingFiles.set(0));
  };
  look();
  const values = [
    chat.historyQuery,
    chat.runPlaceKnown,
    chat.clearingChat,
    chat.createFailed,
    chat.draft,
    chat.uploads,
    chat.arrivingFiles,
    chat.processingFiles,
  ];
  const stops = [...values.map((value) => value.subscribe(look)), sendWaitsFor.subscribe(startOver)];
  return () => {
    timers.stopAll();
    for (const stop of stops) stop();
  };
}
