/** A file on the device that the user attached. Whoever changes a field makes a new record. */
export type PickedFile = {
  readonly uri: string;
  /** As shown to the user and sent with the upload. */
  readonly name: string;
  readonly mime: string;
  /** In bytes; missing when the source doesn't tell. */
  readonly size?: number;
  readonly isImage: boolean;
  readonly isVideo?: boolean;
  /** A recorded voice take. */
  readonly isAudio?: boolean;
  readonly durationSec?: number;
  /** The photo-library item that it came from. */
  readonly mediaLibraryId?: string;
  /** The picture goes out as it is, at full size. */
  readonly original?: boolean;
  /** Recognised text of a voice take, and the recognition run on the server. */
  readonly transcript?: string;
  readonly transcriptId?: string;
};

/** The largest file that a message can carry. */
export const MAX_FILE_BYTES = 200 * 1024 * 1024;
