/** A cloned voice. */
export type Clone = {
  id: string;
  accountId: string;
  name: string;
  file: string;
  /** Until this time the voice is being trained. Then it is ready, or has failed. */
  readyAt: number;
  fails: boolean;
  /** It was chosen automatically once when it became ready. */
  wasChosen: boolean;
};

export type PhotoAvatar = {
  id: string;
  accountId: string;
  name: string;
  file: string;
  /** The background; empty for that of the photo. */
  scene: string;
  /** Until then the avatar or its background is being made. */
  madeAt: number;
  sceneAt: number;
  voice: string;
  version: number;
};

type VoicesState = {
  chosen: { accountId: string; voice: string }[];
  clones: Clone[];
  chosenAvatars: { accountId: string; avatar: string }[];
  avatars: PhotoAvatar[];
  avatarVoices: { accountId: string; avatar: string; voice: string }[];
  /** Voices for reading aloud. */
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
