import { createStore } from '@/lib/store';

type PictureSource = { uri: string; headers?: Record<string, string> };

type PictureAccess = {
  /** What is asked for to show a picture; its address may be as the service gave it. */
  sourceOf(address: string): PictureSource;
  noteFailure(source: PictureSource): void;
};

let access: PictureAccess = { sourceOf: (uri) => ({ uri }), noteFailure: () => {} };

export const pictureAccess = () => access;

/** The shell joins the pictures to the server at start. */
export const connectPictures = (server: PictureAccess) => {
  access = server;
};

/** Rises whenever a picture that failed may load now: the network is back, the token or the origin is new. */
const chances = createStore(0);

export const useLoadingChances = () => chances.use();
export const noteLoadingChance = () => chances.set(chances.get() + 1);
