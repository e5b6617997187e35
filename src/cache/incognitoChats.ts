const NOT_CREATED = 'new';

const incognito = new Set<string>();

const idOf = (conversationId: string | number | null | undefined) => String(conversationId ?? '');

export function markIncognitoChat(conversationId: string | number | null | undefined) {
  const id = idOf(conversationId);
  if (id && id !== NOT_CREATED) incognito.add(id);
}

export function forgetIncognitoChat(conversationId: string | number | null | undefined) {
  incognito.delete(idOf(conversationId));
}

export function isIncognitoFile(address: string): boolean {
  if (!incognito.size) return false;
  return [...incognito].some((id) => address.includes(`/sandbox/${encodeURIComponent(id)}/`));
}

export const isIncognitoChat = (conversationId: string | number | null | undefined) =>
  incognito.has(idOf(conversationId));
