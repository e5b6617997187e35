import { selectionKey } from '@/chat/draft/selectionQuote';
import type { OpenChat } from '@/chat/openChat';
import { useChat } from '@/chat/state/ChatContext';
import { listItems } from '@/chat/transcript/mountedItems';
import { SelectedTextButtons } from '@/render/selectable-text/SelectedTextButtons';

/** The element of a row; on phones a view of another kind. */
const isElement = (view: unknown): view is Element => view instanceof Element;

function rowAt(chat: OpenChat, { commonAncestorContainer }: Range): string | null {
  const views = [...chat.views.rows];
  const [id] = views.find(([, view]) => isElement(view) && view.contains(commonAncestorContainer)) ?? [];
  const row = listItems(chat).find((one) => one.id === id);
  return row ? selectionKey(row) : null;
}

/** Asks the assistant about selected text, where the system's menu over it can't. */
export function SelectionAsk() {
  const chat = useChat();
  return <SelectedTextButtons rowAt={(selection) => rowAt(chat, selection)} />;
}
