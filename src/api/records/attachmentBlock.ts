export type AttachmentBlock = ImageBlock | FileBlock | VideoBlock | VoiceBlock;

export type ImageBlock = {
  type: 'image';
  /** An address on our server, or a local URI. */
  src: string;
  name?: string;
  mime?: string;
  alt?: string;
  /** The file's path in the sandbox, which is the conversation's folder on the server. */
  sandboxPath?: string;
  /** The photo was sent at full size. */
  original?: boolean;
  size?: number;
};

export type FileBlock = {
  type: 'attachment';
  name: string;
  href: string;
  file_path: string;
  size: number;
};

export type VideoBlock = {
  type: 'video';
  name: string;
  sandboxPath: string;
  src?: string;
  size?: number;
  /** Only set on the device that picked the file. */
  local?: { libraryId?: string; uri?: string; duration?: number };
};

export type VoiceBlock = {
  type: 'audio';
  name: string;
  sandboxPath: string;
  src?: string;
  /** Seconds. */
  dur?: number;
  transcript?: string;
  transcriptId?: string;
};
