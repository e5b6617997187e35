/** A picture, file, video or voice note of a message, as it is sent and as a transcript shows it. */
export type AttachmentBlock = ImageBlock | FileBlock | VideoBlock | VoiceBlock;

export type ImageBlock = {
  type: 'image';
  /** Where it can be shown: an address of the service, or a file of this device. */
  src: string;
  name?: string;
  mime?: string;
  alt?: string;
  sandboxPath?: string;
  /** Sent at full size. */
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
  /** Only on the device that picked it. */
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
