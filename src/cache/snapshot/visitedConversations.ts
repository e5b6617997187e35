/**
 * Remembers in memory which chats were visited, newest first and without duplicates.
 */
const MAX_VISITED = 16;

let visited: readonly string[] = [];

export function noteConversationVisited(conversationId: string | number | null | undefined) {
  const id = String(conversationId ?? '');
  if (!id || visited[0] === id) return;
  // Filtering before the cut lets a revisited chat move forward without pushing another one out.
  visited = [id, ...visited.filter((other) => other !== id)].slice(0, MAX_VISITED);
}

export function forgetVisitedConversations() {
  visited = [];
}

export const lastVisitedConversation = (): string | null => visited[0] ?? null;

/** Newest first. */
export const visitedConversations = () => visited;
