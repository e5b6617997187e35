import { answerLiveAsk, noteAnswered, waitingAsk } from '@/chat/asks/liveAsk';
import type { OpenChat } from '@/chat/openChat';
import { setDetached } from '@/chat/scrolling/scrollPosition';
import { stillShown } from '@/chat/state/chatIdentity';
import { send } from './send';

/**
 * Sends an answer to the running reply, or as a new message if none is running. Returns false if nothing was
 * sent.
 */
export async function answerWaitingAsk(chat: OpenChat, text: string): Promise<boolean> {
  const waiting = waitingAsk(chat);
  if (!waiting) return false;
  const isShown = stillShown(chat);
  const outcome = waiting.live ? await answerLiveAsk(chat, waiting, text) : 'not wanted';
  if (outcome === 'delivered') setDetached(chat, false);
  if (outcome !== 'not wanted') return outcome === 'delivered';
  const isSent = isShown() && (await send(chat, { text }));
  if (isSent && isShown()) noteAnswered(chat, waiting, text);
  return isSent;
}
