const AUDIO: Readonly<Record<string, string>> = {
  m4a: 'audio/m4a',
  caf: 'audio/x-caf',
  wav: 'audio/wav',
  mp3: 'audio/mpeg',
  aac: 'audio/aac',
  webm: 'audio/webm',
  ogg: 'audio/ogg',
};

/** What each of the three services that take a recording expects as its type. */
const TYPES = {
  library: { ...AUDIO, mp4: 'audio/mp4' },
  dictation: { ...AUDIO, mp4: 'audio/mp4', '3gp': 'audio/3gpp' },
  // Calls take the sound out of videos too.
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

/** Addresses of the system ("content://media/audio/123") have no extension: theirs is a made-up one. */
function extensionOf(uri: string): string {
  const [address = ''] = uri.split(/[?#]/, 1);
  const ending = address.slice(address.lastIndexOf('.') + 1).toLowerCase();
  return ending && ending.length <= LONGEST_EXTENSION && !ending.includes('/') ? ending : 'm4a';
}

/** Name and type under which a recording is sent: `name` with the extension of its file. */
export function recordingFile(uri: string, name: string, service: keyof typeof TYPES) {
  const extension = extensionOf(uri);
  const types: Readonly<Record<string, string>> = TYPES[service];
  return { uri, name: `${name}.${extension}`, mime: types[extension] ?? 'audio/m4a' };
}
