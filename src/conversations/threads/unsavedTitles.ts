/** Names that the user gave and the server didn't take, by chat: the next "Rename" begins with them. */
const unsaved = new Map<string, string>();

export const unsavedTitleOf = (conversationId: string): string | undefined => unsaved.get(conversationId);
export const keepUnsavedTitle = (conversationId: string, title: string) => {
  unsaved.set(conversationId, title);
};
export const dropUnsavedTitle = (conversationId: string) => {
  unsaved.delete(conversationId);
};
export const forgetUnsavedTitles = () => unsaved.clear();
