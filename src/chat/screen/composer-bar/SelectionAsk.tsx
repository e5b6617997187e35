/*
 * Links text selected in the browser to the transcript row that holds it, so that the buttons
 * beside the selection know what to quote.
 */
import { selectionKey } from '@/chat/draft/selectionQuote';
import type { OpenChat } from '@/chat/openChat';
import { useChat } from '@/chat/state/ChatContext';
import { itemsWithSpeech } from '@/chat/transcript/mountedItems';
import { SelectedTextButtons } from '@/render/selectable-text/SelectedTextButtons';

const isElement = (view: unknown): view is Element => view instanceof Element;

/**
 * The row must contain the whole selection. A selection across two rows has its common ancestor
 * outside both, so the result is null.
 */
function keyOfSelectedRow(chat: OpenChat, { commonAncestorContainer }: Range): string | null {
  const views = [...chat.views.rows];
  const [id] = views.find(([, view]) => isElement(view) && view.contains(commonAncestorContainer)) ?? [];
  const row = itemsWithSpeech(chat).find((one) => one.id === id);
  return row ? selectionKey(row) : null;
}

/** For browsers, where the system's selection menu can't offer to ask about the selected text. */
export function SelectionAsk() {
  const chat = useChat();
  return <SelectedTextButtons rowAt={(selection) => keyOfSelectedRow(chat, selection)} />;
}
