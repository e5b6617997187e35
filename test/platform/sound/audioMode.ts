/**
 * Resolves without switching anything, whether recording goes on or off.
 */
export const switchRecording = async (_on: boolean): Promise<void> => {};
