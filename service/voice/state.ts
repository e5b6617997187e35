/** A voice made of a recording. What becomes of it follows from the time. */
export type Clone = {
  id: string;
  accountId: string;
  name: string;
  /** Name of the file it was made of. */
  file: string;
  readyAt: number;
  /** It never gets ready. */
  fails: boolean;
  /** It has become the voice of its owner once. */
  wasChosen: boolean;
};

export type VoicesState = {
  chosen: { accountId: string; voice: string }[];
  clones: Clone[];
};

export const seedVoices = (): VoicesState => ({ chosen: [], clones: [] });
