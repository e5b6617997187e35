const NOTE_IMAGE = /(!\[[^\]]*\])\(duriv-image:\/\/kb\/([0-9a-f-]{36})\)/gi;

/** Notes of the library name their pictures by file. `addressOf` tells where such a file lies. */
export const resolveNoteImageMarkdown = (text: string, addressOf: (fileId: string) => string): string =>
  text.replace(NOTE_IMAGE, (_, alt: string, fileId: string) => `${alt}(${addressOf(fileId)})`);
