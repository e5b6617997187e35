export type SharedPayload = {
  /** The text, the link, or the address of the file. */
  value: string;
  shareType: 'text' | 'url' | 'audio' | 'image' | 'video' | 'file';
  mimeType: string | null;
};
