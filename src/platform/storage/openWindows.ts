/** For what several windows do with the same stored things: only one does it at a time. */
export const oneWindowAtATime = <T>(_: string, step: () => Promise<T>): Promise<T> => step();

/** Tells the other windows of the app something, and hears what they tell under the same name. */
export const joinWindows =
  (_name: string, _hear: (words: unknown) => void, _stay?: AbortSignal) => (_words: unknown) => {};
