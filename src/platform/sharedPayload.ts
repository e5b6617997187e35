export type SharedPayload = {
  /** The text, the link, or the address of the file. */
  value: string;
  shareType: 'text' | 'url' | 'audio' | 'image' | 'video' | 'file';
  mimeType: string | null;
  /** Of a file, where the other app tells it. */
  name?: string;
};

/** What can be learned of a file from its address alone. */
export type OfferedFile = { name: string | null; mimeType: string | null };
