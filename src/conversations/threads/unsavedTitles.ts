/** Names that the server didn't accept, by conversation. The next "Rename" starts with them. */
const unsaved = new Map<string, string>();

export const unsavedTitleOf = (conversationId: string): string | undefined => unsaved.get(conversationId);
export const keepUnsavedTitle = (conversationId: string, title: string) => {
  unsaved.set(conversationId, title);
};
export const dropUnsavedTitle = (conversationId: string) => {
  unsaved.delete(conversationId);
};
export const forgetUnsavedTitles = () => unsaved.clear();
