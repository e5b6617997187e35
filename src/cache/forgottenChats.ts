const forgotten = new Set<string>();

/** Whether a chat was deleted or left: nothing is stored for it until it is opened again. */
export const isForgottenChat = (conversationId: string) => forgotten.has(conversationId);

export const markForgottenChat = (conversationId: string) => void forgotten.add(conversationId);
export const noteChatOpened = (conversationId: string) => void forgotten.delete(conversationId);
