/** Tells the windows of the app apart. On a phone there is one. */
export const ownWindow = async (): Promise<string> => '';

/** Other windows of the app that are open just now. */
export const otherWindows = async (): Promise<ReadonlySet<string>> => new Set();

/** For what several windows do with the same stored things: only one does it at a time. */
export const oneWindowAtATime = <T>(_: string, step: () => Promise<T>): Promise<T> => step();

/** Tells the other windows of the app something, and hears what they tell under the same name. */
export const joinWindows =
  (_name: string, _hear: (words: unknown) => void, _stay?: AbortSignal) => (_words: unknown) => {};
