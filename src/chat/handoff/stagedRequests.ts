const staged = new Map<string, string>();

/** Leaves a request for the chat that opens next, which sends it. A link can't name one: only its key is in the route. */
export function stageRequest(text: string): string {
  const key = `${Date.now()}:${Math.random().toString(36).slice(2)}`;
  staged.set(key, text);
  return key;
}

/** Each can be taken once. */
export function takeRequest(key: string): string | undefined {
  const text = staged.get(key);
  staged.delete(key);
  return text;
}
