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

/** Somebody in video calls who was made of a photo. */
export type PhotoAvatar = {
  id: string;
  accountId: string;
  name: string;
  /** Name of the photo. */
  file: string;
  /** What is to be seen behind the person; empty for the photo's own background. */
  scene: string;
  /** Until then the person is being made, or what is behind them. */
  madeAt: number;
  sceneAt: number;
  voice: string;
  version: number;
};

export type VoicesState = {
  chosen: { accountId: string; voice: string }[];
  clones: Clone[];
  chosenAvatars: { accountId: string; avatar: string }[];
  avatars: PhotoAvatar[];
  /** Of the service's own avatars. */
  avatarVoices: { accountId: string; avatar: string; voice: string }[];
  /** Clones that no call uses. */
  library: { id: string; accountId: string; name: string; file: string }[];
};

export const seedVoices = (): VoicesState => ({
  chosen: [],
  clones: [],
  chosenAvatars: [],
  avatars: [],
  avatarVoices: [],
  library: [],
});
