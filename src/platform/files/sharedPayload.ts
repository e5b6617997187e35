export type SharedFile = { uri: string; mimeType: string | null };

export type SharedPayload = { kind: 'text'; text: string } | ({ kind: 'file' } & SharedFile);

/** What the sharing app says of a file. */
export type OfferedFile = { name: string | null; mimeType: string | null };

type ReportedPayload = { value: string; shareType: string; mimeType?: string };

const isContentUri = (text: string) => /^content:\/\/\S+$/i.test(text);

/**
 * The library reports files such as CSV or HTML as "text" whose value is the file's URI. Real text is always
 * text/plain; several plain text files are text/plain, too, but have content:// URIs.
 */
export function readPayload({ value, shareType, mimeType }: ReportedPayload): SharedPayload {
  const trimmed = value.trim();
  const isText =
    shareType === 'url' || (shareType === 'text' && mimeType === 'text/plain' && !isContentUri(trimmed));
  return isText
    ? { kind: 'text', text: trimmed }
    : { kind: 'file', uri: trimmed, mimeType: mimeType ?? null };
}

export type SkippedShare = { file: SharedFile | null; text: string };

/** The sharing library omits a single plain text file, text shared along with pictures, and formatted text. */
export function withSkippedShare(
  payloads: readonly SharedPayload[],
  { file, text }: SkippedShare,
): readonly SharedPayload[] {
  const isMissing = (kind: SharedPayload['kind']) => !payloads.some((payload) => payload.kind === kind);
  return [
    ...payloads,
    ...(file && isMissing('file') ? [{ kind: 'file', ...file } as const] : []),
    ...(text && isMissing('text') ? [{ kind: 'text', text } as const] : []),
  ];
}
