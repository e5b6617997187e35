import type { OpenChat } from '@/chat/openChat';

/** The new text of a question that is being edited; empty if nothing has changed. */
export function unsavedEdit({ editTarget }: OpenChat): string {
  const edit = editTarget.get();
  const text = (edit?.typed ?? edit?.text ?? '').trim();
  return edit?.error !== undefined || text !== edit?.text.trim() ? text : '';
}

/** Closes the editor and returns the changed text. */
export function takeEdit(chat: OpenChat): string {
  const text = unsavedEdit(chat);
  chat.editTarget.set(null);
  return text;
}
