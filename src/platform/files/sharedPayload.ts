export type SharedFile = { uri: string; mimeType: string | null };

export type SharedPayload = { kind: 'text'; text: string } | ({ kind: 'file' } & SharedFile);

/** What the other app says of its file, if it says anything. */
export type OfferedFile = { name: string | null; mimeType: string | null };

type ReportedPayload = { value: string; shareType: string; mimeType?: string };

const isContentAddress = (text: string) => /^content:\/\/\S+$/i.test(text);

/**
 * A file of any text type, such as a table or a web page, is reported as a text whose words are the file's address.
 * Real words always come as plain text; only several plain text files at once look the same.
 */
export function readPayload({ value, shareType, mimeType }: ReportedPayload): SharedPayload {
  const given = value.trim();
  const isText =
    shareType === 'url' || (shareType === 'text' && mimeType === 'text/plain' && !isContentAddress(given));
  return isText ? { kind: 'text', text: given } : { kind: 'file', uri: given, mimeType: mimeType ?? null };
}

export type SharedRest = { file: SharedFile | null; words: string };

/**
 * The library names every file but a single plain text one, which comes as the bare stream. Of words it knows only
 * plain ones: not those below pictures, nor a note that has colours.
 */
export function withRest(
  payloads: readonly SharedPayload[],
  { file, words }: SharedRest,
): readonly SharedPayload[] {
  const isNews = (kind: SharedPayload['kind']) => !payloads.some((payload) => payload.kind === kind);
  return [
    ...payloads,
    ...(file && isNews('file') ? [{ kind: 'file', ...file } as const] : []),
    ...(words && isNews('text') ? [{ kind: 'text', text: words } as const] : []),
  ];
}
