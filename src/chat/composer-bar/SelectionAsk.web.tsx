import { type CSSProperties, use, useEffect, useState } from 'react';
import { useChat } from '@/chat/ChatContext';
import type { OpenChat } from '@/chat/openChat';
import { listItems } from '@/chat/transcript/mountedItems';
import { MessageTextSelectionContext } from '@/render/selectable-text/textSelectionContext';
import { PillButton } from '@/ui/controls/PillButton';
import { selectionKey } from './selectionQuote';

const HEIGHT = 36;
const GAP = 8;

type Selected = { text: string; rowKey: string; place: CSSProperties };

/** The element of a row; on phones a view of another kind. */
const isElement = (view: unknown): view is Element => view instanceof Element;

/** What is selected in the text of one message, and where a button can stand beside it. */
function selectedText(chat: OpenChat): Selected | null {
  const selection = getSelection();
  const frame: unknown = chat.views.frame;
  if (!selection?.rangeCount || selection.isCollapsed || !isElement(frame)) return null;
  const range = selection.getRangeAt(0);
  const text = selection.toString().trim();
  const isOfMessage = range.startContainer.parentElement?.closest('.selectable');
  const [id] =
    [...chat.views.rows].find(
      ([, view]) => isElement(view) && view.contains(range.commonAncestorContainer),
    ) ?? [];
  const row = listItems(chat).find((one) => one.id === id);
  if (!text || !isOfMessage || !row) return null;
  const [line, area] = [range.getBoundingClientRect(), frame.getBoundingClientRect()];
  if (line.bottom < area.top || line.top > area.bottom) return null;
  const above = line.top - area.top - HEIGHT - GAP;
  const top = above > 0 ? above : Math.min(line.bottom - area.top + GAP, area.height - HEIGHT - GAP);
  return { text, rowKey: selectionKey(row), place: { top, left: Math.max(GAP, line.left - area.left) } };
}

/** Browsers have no menu for selected text that could ask the assistant about it: a button beside it does. */
export function SelectionAsk() {
  const chat = useChat();
  const menu = use(MessageTextSelectionContext);
  const [selected, setSelected] = useState<Selected | null>(null);
  useEffect(() => {
    let isSelecting = false;
    // While somebody still selects, nothing stands in the way.
    const look = () => setSelected(isSelecting ? null : selectedText(chat));
    const begin = () => {
      isSelecting = true;
    };
    const end = () => {
      isSelecting = false;
      look();
    };
    const hideWithoutSelection = () => getSelection()?.isCollapsed && setSelected(null);
    document.addEventListener('pointerdown', begin);
    document.addEventListener('pointerup', end);
    document.addEventListener('pointercancel', end);
    document.addEventListener('selectionchange', hideWithoutSelection);
    // Also that of a block of code that grows: the button goes along with the words.
    document.addEventListener('scroll', look, { capture: true, passive: true });
    return () => {
      document.removeEventListener('pointerdown', begin);
      document.removeEventListener('pointerup', end);
      document.removeEventListener('pointercancel', end);
      document.removeEventListener('selectionchange', hideWithoutSelection);
      document.removeEventListener('scroll', look, { capture: true });
    };
  }, [chat]);
  if (!menu || !selected) return null;
  const ask = () => {
    menu.onSelect(selected.text, selected.rowKey);
    getSelection()?.removeAllRanges();
  };
  return (
    // A press would let go of the selection before it counts.
    <div style={{ position: 'absolute', ...selected.place }} onMouseDown={(event) => event.preventDefault()}>
      <PillButton primary label={menu.label} onPress={ask} />
    </div>
  );
}
