export type PictureSource = { uri: string; headers?: Record<string, string> };

/** What an address gives to a picture view. Null until it is known. */
export const usePictureSource = (source: PictureSource): PictureSource | null => source;
