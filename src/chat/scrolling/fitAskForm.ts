import type { View } from 'react-native';
import type { OpenChat } from '@/chat/openChat';
import { measurePinView } from './measurePinView';
import { scrollToBottom } from './rowPin';
import { scrollTo, setDetached } from './scrollPosition';

const MARGIN = 12;

/** Scrolls to a question that appears below the view. A form taller than the view is shown from its start. */
export async function fitAskForm(chat: OpenChat, form: View | null) {
  const isFollowingReply = () => chat.pin?.staysPinned === true && !chat.detached.get();
  if (!isFollowingReply()) return;
  const [box, frame] = await Promise.all([measurePinView(form), measurePinView(chat.views.frame)]);
  if (!box || !frame || !isFollowingReply()) return;
  const viewport = chat.scroll.viewportHeight || frame.height;
  const top = box.top - frame.top;
  if (top + box.height <= viewport + 1) return;
  if (box.height <= viewport) return scrollToBottom(chat);
  setDetached(chat, true);
  scrollTo(chat, chat.scroll.offset + top - MARGIN);
}

/** Keeps the focused field of a form visible when the keyboard opens. Returns false if no field has the focus. */
export function keepFocusedFieldVisible(chat: OpenChat): boolean {
  const { focusedField, frame } = chat.views;
  if (!focusedField || !frame) return false;
  const { viewportHeight, offset } = chat.scroll;
  const end = focusedField.getBoundingClientRect().bottom - frame.getBoundingClientRect().top + MARGIN;
  setDetached(chat, true);
  if (end > viewportHeight) scrollTo(chat, offset + end - viewportHeight);
  return true;
}
