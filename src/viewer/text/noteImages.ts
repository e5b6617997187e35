const NOTE_IMAGE = /(!\[[^\]]*\])\(duriv-image:\/\/kb\/([0-9a-f-]{36})\)/gi;

/** Notes in the library refer to their images by file id. */
export const resolveNoteImageMarkdown = (text: string, addressOf: (fileId: string) => string): string =>
  text.replace(NOTE_IMAGE, (_, alt: string, fileId: string) => `${alt}(${addressOf(fileId)})`);
