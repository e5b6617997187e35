/** Only secure pages have locks. */
export async function oneWindowAtATime<T>(name: string, step: () => Promise<T>): Promise<T> {
  return navigator.locks ? navigator.locks.request(`duriv.step:${name}`, step) : step();
}

/** Tells the other windows of the app something, and hears what they tell under the same name. */
export function joinWindows(name: string, hear: (words: unknown) => void, stay?: AbortSignal) {
  const channel = new BroadcastChannel(`duriv.${name}`);
  channel.onmessage = ({ data }) => hear(data);
  stay?.addEventListener('abort', () => channel.close());
  return (words: unknown) => channel.postMessage(words);
}
