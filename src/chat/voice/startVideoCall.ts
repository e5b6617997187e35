import { agreesToAiData } from '@/api/request/gates/aiDataGate';
import { queryClient } from '@/cache/queryClient';
import { rereadHistory } from '@/chat/history/historyPages';
import type { OpenChat } from '@/chat/openChat';
import { isNewChat, stillShown } from '@/chat/state/chatIdentity';
import { keyboard } from '@/platform/screen/keyboard';
import { openVideoCall } from '@/voice/video-call/openVideoCall';
import type { CallOffers } from './callOffers';
import { callPlace } from './callPlace';
import { ensureIncognitoCall, openVoiceCallChat, untilSheetsClose } from './startCall';

export async function startVideoCall(chat: OpenChat, offers: CallOffers) {
  if (isNewChat(chat) || !offers.video) return;
  if (callPlace(chat)) return openVoiceCallChat(chat);
  const wasShown = stillShown(chat);
  if (!(await agreesToAiData())) return;
  await untilSheetsClose();
  if (!wasShown()) return;
  keyboard.dismiss();
  if (!(await ensureIncognitoCall(chat))) return;
  // An incognito chat has got its conversation only now.
  const isShown = stillShown(chat);
  if (!(await openVideoCall(chat.conversationId.get()))) return;
  // What was said in the call is read when the user returns.
  const stop = chat.screenFocused.subscribe(() => {
    if (!chat.screenFocused.get()) return;
    stop();
    if (isShown()) void rereadHistory(chat);
    void queryClient.invalidateQueries({ queryKey: ['threads'] });
  });
}
