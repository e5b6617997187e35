import type { View } from 'react-native';
import type { OpenChat } from '@/chat/openChat';
import { clamp } from '@/lib/clamp';
import { keyboard } from '@/platform/screen/keyboard';
import { measurePinView } from './measurePinView';
import { scrollTo, setDetached } from './scrollPosition';

const AFTER_OPENING_MS = 450;
const AFTER_CHANGE_MS = 160;
const MARGIN = 12;

/** Scrolls so that the editor of an earlier question stays visible while it opens and grows. */
export function fitPromptEditor(chat: OpenChat, editor: () => View | null) {
  let timer: ReturnType<typeof setTimeout>;
  let height = 0;
  const fitAfter = (ms: number) => {
    clearTimeout(timer);
    timer = setTimeout(fit, ms);
  };

  async function fit() {
    const [box, frame] = await Promise.all([measurePinView(editor()), measurePinView(chat.views.frame)]);
    if (!box || !frame || !chat.mounted) return;
    const viewport = chat.scroll.viewportHeight || frame.height;
    const top = box.top - frame.top;
    const hiddenAbove = -top;
    const hiddenBelow = top + box.height - viewport;
    let shift = 0;
    if (hiddenBelow > 1) shift = hiddenBelow + MARGIN;
    else if (hiddenAbove > 1) shift = -hiddenAbove - MARGIN;
    const furthest = Math.max(0, chat.scroll.contentHeight - viewport);
    const target = clamp(chat.scroll.offset + shift, 0, furthest);
    if (Math.abs(target - chat.scroll.offset) >= 2) scrollTo(chat, target);
  }

  setDetached(chat, true);
  fitAfter(AFTER_OPENING_MS);
  const stop = keyboard.subscribe('show', () => fitAfter(AFTER_CHANGE_MS));
  return {
    onHeight(next: number) {
      if (Math.abs(next - height) > 1 && height > 0) fitAfter(AFTER_CHANGE_MS);
      height = next;
    },
    end() {
      clearTimeout(timer);
      stop();
    },
  };
}
