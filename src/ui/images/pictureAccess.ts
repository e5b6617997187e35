import { createStore } from '@/lib/store';

type PictureSource = { uri: string; headers?: Record<string, string> };

type PictureAccess = {
  /** The URL and headers to load a picture with. `address` may be relative, as the server sends it. */
  sourceOf(address: string): PictureSource;
  noteFailure(source: PictureSource): void;
};

/** Replaced at start by the API's own functions, which `ui` can't import. */
let access: PictureAccess = { sourceOf: (uri) => ({ uri }), noteFailure: () => {} };

export const pictureAccess = () => access;

export const connectPictures = (server: PictureAccess) => {
  access = server;
};

/**
 * Increases when failed pictures should load again: the network is back, or the token or the origin has
 * changed.
 */
const retrySignal = createStore(0);

export const useImageRetrySignal = () => retrySignal.use();
export const signalImageRetry = () => retrySignal.set(retrySignal.get() + 1);
