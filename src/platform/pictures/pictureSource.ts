export type PictureSource = {
  uri: string;
  headers?: Record<string, string>;
  /** Leaves nothing on the disk of a browser. */
  passing?: boolean;
};

/** A small SVG can keep a phone busy for hours. */
export const DRAWS_SVG: boolean = false;

/** What an address gives to a picture view. Null until it is known. */
export const usePictureSource = (source: PictureSource): PictureSource | null => source;
