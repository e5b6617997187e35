import type { View } from 'react-native';
import type { OpenChat } from '@/chat/openChat';
import { keyboard } from '@/platform/screen/keyboard';
import { measurePinView } from './measurePinView';
import { scrollToBottom } from './rowPin';
import { scrollTo, setDetached } from './scrollPosition';

const MARGIN = 12;

/** A question that grows out of view below a held row is worth more than that row. */
export async function fitAskForm(chat: OpenChat, form: View | null) {
  const isHeld = () => chat.pin?.hold === true && !chat.detached.get();
  if (!isHeld()) return;
  const [box, frame] = await Promise.all([measurePinView(form), measurePinView(chat.views.frame)]);
  if (!box || !frame || !isHeld()) return;
  const viewport = chat.scroll.viewportHeight || frame.height;
  const top = box.top - frame.top;
  if (top + box.height <= viewport + 1) return;
  if (box.height <= viewport) return scrollToBottom(chat);
  // At its end stands the button that sends it, and a page may have filled in the rest: it is read from its beginning.
  showFrom(chat, top);
}

function showFrom(chat: OpenChat, top: number, isGliding = false) {
  setDetached(chat, true);
  // The list stops at its end by itself: how high it has become may not be told yet.
  scrollTo(chat, chat.scroll.offset + top - MARGIN, isGliding);
}

/** Somebody is about to send a form whose beginning they haven't seen. */
export async function showBeginning(chat: OpenChat, form: View | null) {
  keyboard.dismiss();
  const [box, frame] = await Promise.all([measurePinView(form), measurePinView(chat.views.frame)]);
  if (box && frame) showFrom(chat, box.top - frame.top, true);
}
