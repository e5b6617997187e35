const forgottenIds = new Set<string>();

/** Whether a chat was deleted or left: nothing is stored for it until it is opened again. */
export const isForgottenChat = (conversationId: string) => forgottenIds.has(conversationId);

export const markForgottenChat = (conversationId: string) => void forgottenIds.add(conversationId);
export const noteChatOpened = (conversationId: string) => void forgottenIds.delete(conversationId);
