/** Stands for the id of a chat that hasn't been created yet. */
const NEW_CHAT = 'new';

/** Chats of which nothing is stored on the device. */
const incognitoIds = new Set<string>();
/** Those of them that the server still has to delete. */
export const undeletedIncognitoIds = new Set<string>();

const idOf = (conversationId: string | number | null | undefined) => String(conversationId ?? '');

export function markIncognitoChat(conversationId: string | number | null | undefined) {
  const id = idOf(conversationId);
  if (!id || id === NEW_CHAT) return;
  incognitoIds.add(id);
  undeletedIncognitoIds.add(id);
}

export function forgetIncognitoChat(conversationId: string | number | null | undefined) {
  incognitoIds.delete(idOf(conversationId));
  undeletedIncognitoIds.delete(idOf(conversationId));
}

export const isIncognitoFile = (url: string): boolean =>
  [...incognitoIds].some((id) => url.includes(`/sandbox/${encodeURIComponent(id)}/`));

export const isIncognitoChat = (conversationId: string | number | null | undefined) =>
  incognitoIds.has(idOf(conversationId));
