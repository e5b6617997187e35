/** Names that the server didn't accept, by conversation. The next "Rename" starts with them. */
const titles = new Map<string, string>();

export const unsavedTitleOf = (conversationId: string): string | undefined => titles.get(conversationId);
export const keepUnsavedTitle = (conversationId: string, title: string) => {
  titles.set(conversationId, title);
};
export const dropUnsavedTitle = (conversationId: string) => {
  titles.delete(conversationId);
};
export const forgetUnsavedTitles = () => titles.clear();
