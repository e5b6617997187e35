import type { View } from 'react-native';
import type { OpenChat } from '@/chat/openChat';
import { measurePinView } from './measurePinView';
import { scrollToBottom } from './rowPin';

/** A question that grows out of view below a held row is worth more than that row. */
export async function fitAskForm(chat: OpenChat, form: View | null) {
  const isHeld = () => chat.pin?.hold === true && !chat.detached.get();
  if (!isHeld()) return;
  const [box, frame] = await Promise.all([measurePinView(form), measurePinView(chat.views.frame)]);
  if (!box || !frame || !isHeld()) return;
  const viewport = chat.scroll.viewportHeight || frame.height;
  if (box.top - frame.top + box.height > viewport + 1) scrollToBottom(chat);
}
