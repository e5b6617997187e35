import type { OpenChat } from '@/chat/openChat';

/** Returns an empty string if nothing has changed. */
export function unsavedEdit({ editTarget }: OpenChat): string {
  const edit = editTarget.get();
  const text = (edit?.typed ?? edit?.text ?? '').trim();
  return edit?.error !== undefined || text !== edit?.text.trim() ? text : '';
}

export function takeEdit(chat: OpenChat): string {
  const text = unsavedEdit(chat);
  chat.editTarget.set(null);
  return text;
}
