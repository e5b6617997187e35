/**
 * Names a recording for upload and picks its MIME type. recordingFile takes the extension from the
 * URI and looks it up in the table of the given service, so the same file can get different types.
 */
const AUDIO: Readonly<Record<string, string>> = {
  m4a: 'audio/m4a',
  caf: 'audio/x-caf',
  wav: 'audio/wav',
  mp3: 'audio/mpeg',
  aac: 'audio/aac',
  webm: 'audio/webm',
  ogg: 'audio/ogg',
};

const TYPES = {
  library: { ...AUDIO, mp4: 'audio/mp4' },
  dictation: { ...AUDIO, mp4: 'audio/mp4', '3gp': 'audio/3gpp' },
  // The service for calls also accepts videos and uses their sound.
  calls: {
    ...AUDIO,
    mp4: 'video/mp4',
    mov: 'video/quicktime',
    m4v: 'video/x-m4v',
    '3gp': 'video/3gpp',
    opus: 'audio/ogg',
    flac: 'audio/flac',
    amr: 'audio/amr',
  },
} satisfies Record<string, Readonly<Record<string, string>>>;

const LONGEST_EXTENSION = 5;

/** Returns "m4a" if the URI has no extension, like Android's content:// URIs. */
function extensionOf(uri: string): string {
  const [address = ''] = uri.split(/[?#]/, 1);
  // Without a dot, lastIndexOf gives -1 and the whole address becomes the ending. The check for
  // "/" then rejects it, as it does for a dot in an earlier part such as "x.a/1".
  const ending = address.slice(address.lastIndexOf('.') + 1).toLowerCase();
  return ending && ending.length <= LONGEST_EXTENSION && !ending.includes('/') ? ending : 'm4a';
}

export function recordingFile(uri: string, name: string, service: keyof typeof TYPES) {
  const extension = extensionOf(uri);
  const types: Readonly<Record<string, string>> = TYPES[service];
  // An extension that the service's table lacks stays in the name but is sent as audio/m4a:
  // "a.3gp" for library gives "take.3gp".
  return { uri, name: `${name}.${extension}`, mime: types[extension] ?? 'audio/m4a' };
}
