import type { OpenChat } from '@/chat/openChat';

/** The new text of a question that is being edited in its place; empty while it says what it said before. */
export function unsavedEdit({ editTarget }: OpenChat): string {
  const edit = editTarget.get();
  const text = (edit?.typed ?? edit?.text ?? '').trim();
  return edit?.error !== undefined || text !== edit?.text.trim() ? text : '';
}

/** Closes the editor, and gives what was new in it. */
export function takeEdit(chat: OpenChat): string {
  const text = unsavedEdit(chat);
  chat.editTarget.set(null);
  return text;
}
