export type SharedFile = { uri: string; mimeType: string | null };

export type SharedPayload = { kind: 'text'; text: string } | ({ kind: 'file' } & SharedFile);

export type OfferedFile = { name: string | null; mimeType: string | null };

type ReportedPayload = { value: string; shareType: string; mimeType?: string };

const isContentAddress = (text: string) => /^content:\/\/\S+$/i.test(text);

/**
 * The library reports files such as CSV or HTML as "text" whose value is the file's URI. Real text is always
 * text/plain; several plain text files are text/plain, too, but have content:// URIs.
 */
export function readPayload({ value, shareType, mimeType }: ReportedPayload): SharedPayload {
  const given = value.trim();
  const isText =
    shareType === 'url' || (shareType === 'text' && mimeType === 'text/plain' && !isContentAddress(given));
  return isText ? { kind: 'text', text: given } : { kind: 'file', uri: given, mimeType: mimeType ?? null };
}

export type SkippedShare = { file: SharedFile | null; words: string };

/** The sharing library omits a single plain text file, text shared along with pictures, and formatted text. */
export function withSkippedShare(
  payloads: readonly SharedPayload[],
  { file, words }: SkippedShare,
): readonly SharedPayload[] {
  const isNews = (kind: SharedPayload['kind']) => !payloads.some((payload) => payload.kind === kind);
  return [
    ...payloads,
    ...(file && isNews('file') ? [{ kind: 'file', ...file } as const] : []),
    ...(words && isNews('text') ? [{ kind: 'text', text: words } as const] : []),
  ];
}
